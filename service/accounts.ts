import { z } from 'zod';
import { type Account, accountSchema } from '@/data/schemas';
import type { Call } from './calls';
import type { ServiceDatabase } from './database';
import { hashSecret } from './secrets';
import { ServiceError } from './serviceError';
import { endSession, extendSession, sessionExpiry } from './sessions';

/** People who signed up by phone have no address, but every account shows one. */
const NO_ADDRESS = '@phone.invalid';

/** The account record of a user, as the app keeps it. */
export function accountOf(database: ServiceDatabase, userId: string, sessionExpiresAt: string): Account {
  const user = database.get(
    `SELECT users.*, leaders.id AS leader, leaders.name AS leader_name,
       EXISTS (SELECT 1 FROM users AS members WHERE members.leader_id = users.id) AS has_members
     FROM users LEFT JOIN users AS leaders ON leaders.id = users.leader_id WHERE users.id = ?`,
    userId,
  );
  if (!user) throw new ServiceError(401, 'AUTH_REQUIRED');
  return accountSchema.parse({
    user: {
      id: user.id,
      email: user.email ?? `${user.phone_number}${NO_ADDRESS}`,
      name: user.name,
      locale: user.locale,
      phoneNumber: user.phone_number,
    },
    sessionExpiresAt,
    team: {
      leader: user.leader === null ? null : { id: user.leader, name: user.leader_name },
      hasMembers: user.has_members === 1,
    },
  });
}

/** Deletes a user with all their rows and sessions. */
export const deleteUser = (database: ServiceDatabase, userId: string): void =>
  database.run('DELETE FROM users WHERE id = ?', userId);

export const accountCalls: Call[] = [
  {
    method: 'GET',
    path: '/api/v1/account',
    access: 'user',
    answer: ({ database, userId, sessionToken, now }) => {
      if (sessionToken) extendSession(database, sessionToken, now);
      return accountOf(database, userId, sessionExpiry(now));
    },
  },
  {
    method: 'POST',
    path: '/api/v1/account/sign-out',
    // A fresh installation signs out too, to be sure.
    access: 'open',
    answer: ({ database, sessionToken }) => {
      if (sessionToken) endSession(database, sessionToken);
    },
  },
  {
    method: 'GET',
    path: '/api/auth/session',
    access: 'user',
    answer: ({ database, userId, now }) => {
      const { user, sessionExpiresAt } = accountOf(database, userId, sessionExpiry(now));
      const { id, email, name } = user;
      return { user: { id, email, name }, session: { expiresAt: sessionExpiresAt } };
    },
  },
  {
    method: 'POST',
    path: '/api/auth/update-user',
    access: 'user',
    answer: ({ database, userId, body }) => {
      const { locale } = body(z.object({ locale: z.string().min(2).max(32) }));
      database.run('UPDATE users SET locale = ? WHERE id = ?', locale, userId);
      return { status: true };
    },
  },
  {
    method: 'POST',
    path: '/api/v1/sync/deletion-status',
    // Whoever deleted the account has no session any more.
    access: 'open',
    answer: ({ database, body }) => {
      const { receipt } = body(z.object({ receipt: z.string().min(32).max(200) }));
      const row = database.get(
        'SELECT completed_at FROM deletions WHERE receipt_hash = ?',
        hashSecret(receipt),
      );
      if (!row) throw new ServiceError(404, 'DELETION_NOT_FOUND');
      return { receipt, state: 'complete', onlineCompletedAt: row.completed_at };
    },
  },
];
