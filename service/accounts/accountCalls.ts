import { z } from 'zod';
import { accountSchema, deletionReceiptSchema } from '@/data/schemas';
import { type Call, defineCall } from '../calls/call';
import { ServiceError } from '../calls/serviceError';
import { accountOf, ownAccount } from './account';
import { hashSecret } from './secrets';
import { endSession, sessionExpiry } from './sessions';

const sessionSchema = z.object({
  user: z.object({ id: z.string(), email: z.string(), name: z.string() }),
  session: z.object({ expiresAt: z.string() }),
});

export const accountCalls: Call[] = [
  defineCall({
    method: 'GET',
    path: '/api/v1/account',
    access: 'user',
    reply: accountSchema,
    answer: ownAccount,
  }),
  defineCall({
    method: 'POST',
    path: '/api/v1/account/sign-out',
    // A fresh installation signs out too, to be sure.
    access: 'open',
    reply: z.void(),
    answer: ({ database, sessionToken }) => {
      if (sessionToken) endSession(database, sessionToken);
    },
  }),
  defineCall({
    method: 'GET',
    path: '/api/auth/session',
    access: 'user',
    reply: sessionSchema,
    answer: ({ database, userId, now }) => {
      const { user, sessionExpiresAt } = accountOf(database, userId, sessionExpiry(now));
      return { user, session: { expiresAt: sessionExpiresAt } };
    },
  }),
  defineCall({
    method: 'POST',
    path: '/api/auth/update-user',
    access: 'user',
    reply: z.object({ status: z.literal(true) }),
    answer: ({ database, userId, body }) => {
      const { locale } = body(z.object({ locale: z.string().min(2).max(32) }));
      database.run('UPDATE users SET locale = ? WHERE id = ?', locale, userId);
      return { status: true };
    },
  }),
  defineCall({
    method: 'POST',
    path: '/api/v1/sync/deletion-status',
    // Whoever deleted the account has no session any more.
    access: 'open',
    reply: deletionReceiptSchema,
    answer: ({ database, body }) => {
      const { receipt } = body(z.object({ receipt: z.string().min(32).max(200) }));
      const row = database.get(
        'SELECT completed_at FROM deletions WHERE receipt_hash = ?',
        hashSecret(receipt),
      );
      if (!row) throw new ServiceError(404, 'DELETION_NOT_FOUND');
      return { receipt, state: 'complete' as const, onlineCompletedAt: String(row.completed_at) };
    },
  }),
];
