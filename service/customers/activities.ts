import type { ActivityCounts } from '@/data/schemas';
import type { UserContext } from '../calls/call';

/** Counts something that a user did with a customer. The count stays when the customer is deleted. */
export const countActivity = (
  { database, userId, now }: Pick<UserContext, 'database' | 'userId' | 'now'>,
  kind: keyof ActivityCounts,
): void =>
  database.run(
    'INSERT INTO activities (user_id, kind, at) VALUES (?, ?, ?)',
    userId,
    kind,
    now.toISOString(),
  );
