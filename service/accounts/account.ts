import type { Account } from '@/data/schemas';
import type { UserContext } from '../calls/call';
import { ServiceError } from '../calls/serviceError';
import type { ServiceDatabase, SqlValue } from '../database/database';
import { extendSession, sessionExpiry } from './sessions';

/** People who signed up by phone have no address, but every account shows one. */
const NO_ADDRESS = '@phone.invalid';

const textOrNull = (value: SqlValue | undefined): string | null => (typeof value === 'string' ? value : null);

/** The account record of a user, as the app keeps it. */
export function accountOf(database: ServiceDatabase, userId: string, sessionExpiresAt: string): Account {
  const user = database.get(
    `SELECT users.*, leaders.name AS leader_name,
       EXISTS (SELECT 1 FROM users AS members WHERE members.leader_id = users.id) AS has_members
     FROM users LEFT JOIN users AS leaders ON leaders.id = users.leader_id WHERE users.id = ?`,
    userId,
  );
  if (!user) throw new ServiceError(401, 'AUTH_REQUIRED');
  const leaderId = textOrNull(user.leader_id);
  return {
    user: {
      id: userId,
      email: textOrNull(user.email) ?? `${user.phone_number}${NO_ADDRESS}`,
      name: String(user.name),
      locale: textOrNull(user.locale),
      phoneNumber: textOrNull(user.phone_number),
    },
    sessionExpiresAt,
    team: {
      leader: leaderId === null ? null : { id: leaderId, name: String(user.leader_name) },
      hasMembers: user.has_members === 1,
    },
  };
}

/** The account of whoever asks. Asking puts the end of the session off, so that whoever uses the app stays signed in. */
export function ownAccount({ database, userId, sessionToken, now }: UserContext): Account {
  if (sessionToken) extendSession(database, sessionToken, now);
  return accountOf(database, userId, sessionExpiry(now));
}
