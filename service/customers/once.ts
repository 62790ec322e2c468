import type { UserContext } from '../calls/call';

/**
 * The id of the record that a request makes. A user whose reply was lost sends it again under the same key, and gets
 * the record that was made then.
 */
export function madeOnce({ database, userId, header }: UserContext, make: () => string): string {
  const key = header('idempotency-key');
  if (!key) return make();
  const known = database.get(
    'SELECT record_id FROM made_records WHERE user_id = ? AND request_key = ?',
    userId,
    key,
  );
  if (known) return String(known.record_id);
  const id = make();
  database.run(
    'INSERT INTO made_records (user_id, request_key, record_id) VALUES (?, ?, ?)',
    userId,
    key,
    id,
  );
  return id;
}
