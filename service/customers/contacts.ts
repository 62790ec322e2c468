import { countActivity, uncountActivity } from './activities';
import { type BookContext, instantText, noteContact, readCustomer } from './customerBook';

/**
 * A contact is known by its customer and its time, so that it counts as it should however often it is told or taken
 * back, by whichever device, and in whichever order the two arrive.
 */
const findContact = ({ database }: BookContext, id: string, at: string) =>
  database.get('SELECT counted_at FROM contacts WHERE customer_id = ? AND at = ?', id, at);

/** Keeps for which time a contact counts; null for one that was taken back. */
const keepContact = ({ database }: BookContext, id: string, at: string, countedAt: string | null): void =>
  database.run(
    'INSERT OR REPLACE INTO contacts (customer_id, at, counted_at) VALUES (?, ?, ?)',
    id,
    at,
    countedAt,
  );

/** Notes that the user was in touch with a customer, now or at another time. */
export function markContacted(context: BookContext, id: string, at: string | undefined): void {
  readCustomer(context, id);
  const contactedAt = instantText(at, context.now);
  if (findContact(context, id, contactedAt)) return;
  // A phone without a network tells of it later: it counts for the week in which it was.
  const now = new Date(Math.min(Date.parse(contactedAt), context.now.getTime()));
  keepContact(context, id, contactedAt, now.toISOString());
  noteContact(context, id, contactedAt);
  countActivity({ ...context, now }, 'contacted');
}

/** Takes back that the user was in touch with a customer at a time. */
export function takeBackContact(context: BookContext, id: string, at: string): void {
  readCustomer(context, id);
  const contactedAt = instantText(at, context.now);
  const countedAt = findContact(context, id, contactedAt)?.counted_at;
  keepContact(context, id, contactedAt, null);
  if (typeof countedAt !== 'string') return;
  uncountActivity(context, 'contacted', countedAt);
  context.database.run(
    `UPDATE customers SET lastContactAt = (
       SELECT max(at) FROM (
         SELECT min(occurredAt, ?3) AS at FROM follow_ups WHERE customer_id = ?1
         UNION ALL
         SELECT counted_at FROM contacts WHERE customer_id = ?1 AND counted_at IS NOT NULL
       )
     ) WHERE id = ?1 AND lastContactAt = ?2`,
    id,
    countedAt,
    context.now.toISOString(),
  );
}
