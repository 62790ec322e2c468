import { wallTimeToInstant, zonedClock } from '@/core';
import type { B2Change, B2CustomerSnapshot, B2FollowUp, CustomerUpdate } from '@/data/schemas';
import { ServiceError } from '../../calls/serviceError';
import { addFollowUp, createCustomer, updateCustomer } from '../../customers/customerBook';
import type { AssistantContext } from '../assistantContext';
import type { Approval } from './approvals';

const NOON = 720;

/** What was noted today happened just now; of another day only the day is known. */
const occurredAt = ({ date }: B2FollowUp, zone: string, now: Date): string =>
  date === zonedClock(now.getTime(), zone).date
    ? now.toISOString()
    : new Date(wallTimeToInstant(date, NOON, zone)).toISOString();

/** What a proposal changes of a customer; the rest may be newer than the proposal. */
function changedValues(before: B2CustomerSnapshot | undefined, after: B2CustomerSnapshot): CustomerUpdate {
  const { name, stage } = after;
  const known = new Map(Object.entries(before?.fields ?? {}));
  const fields = Object.entries(after.fields).filter(([field, value]) => value !== known.get(field));
  return {
    ...(name !== before?.name && { name }),
    ...(stage !== before?.stage && { stage }),
    ...Object.fromEntries(fields),
  };
}

function save(context: AssistantContext, change: B2Change, zone: string): void {
  const { action, beforeCustomer, afterCustomer, followUp } = change;
  if (afterCustomer) {
    const { id, name, stage, fields } = afterCustomer;
    if (action === 'create') createCustomer(context, { name, stage, ...fields }, id);
    else updateCustomer(context, id, changedValues(beforeCustomer, afterCustomer));
  }
  if (followUp) {
    const { customerId, text } = followUp;
    const at = occurredAt(followUp, zone, context.now);
    addFollowUp(context, customerId, { text, source: 'typed', occurredAt: at });
  }
}

const isUnknownCustomer = (error: unknown): boolean =>
  error instanceof ServiceError && error.code === 'CUSTOMER_NOT_FOUND';

/** Takes note that a change is saved; false when it was already, through whichever approval. */
function isFirst({ database, userId }: AssistantContext, { id }: B2Change): boolean {
  const known = database.get(
    'SELECT 1 FROM assistant_saved_changes WHERE user_id = ? AND change_id = ?',
    userId,
    id,
  );
  if (!known) {
    database.run('INSERT INTO assistant_saved_changes (user_id, change_id) VALUES (?, ?)', userId, id);
  }
  return !known;
}

/** Saves the approved customers and notes, each once. Gives the changes of customers deleted meanwhile. */
export function saveCustomerChanges(
  context: AssistantContext,
  { changes, execution }: Approval,
): ReadonlySet<string> {
  const missing = new Set<string>();
  const order = (kind: B2Change['kind']) => changes.filter((change) => change.kind === kind);
  for (const change of [...order('customer'), ...order('followUp')]) {
    if (!isFirst(context, change)) continue;
    try {
      save(context, change, execution.timeZone);
    } catch (error) {
      if (!isUnknownCustomer(error)) throw error;
      missing.add(change.id);
    }
  }
  return missing;
}
