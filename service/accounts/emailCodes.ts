import { randomInt, randomUUID } from 'node:crypto';
import { z } from 'zod';
import {
  deletionReceiptSchema,
  type EmailChallenge,
  type EmailPurpose,
  type EmailSend,
  type EmailVerification,
  emailChallengeSchema,
  emailPurposeSchema,
  emailSendSchema,
  emailVerificationSchema,
  emailVerifySchema,
} from '@/data/schemas';
import { type Call, type CallContext, defineCall } from '../calls/call';
import { CountedRefusal, ServiceError } from '../calls/serviceError';
import type { ServiceDatabase, SqlRow } from '../database/database';
import { hashSecret, newSecret } from './secrets';
import { beginSession, endOtherSessions, sessionUser } from './sessions';
import { createUser, deleteUser, noteDeletion } from './users';

const CODE_LIFETIME_MS = 600_000;
const GRANT_LIFETIME_MS = 600_000;
const COOLDOWN_MS = 60_000;
const MOST_FAILURES = 5;

/** What a right code opens the way to: a new address, or the deletion. */
type GrantPurpose = 'change-email' | 'delete-account';

const requireUser = ({ database, sessionToken, now }: CallContext): string => {
  const userId = sessionUser(database, sessionToken, now);
  if (!userId) throw new ServiceError(401, 'AUTH_REQUIRED');
  return userId;
};

/** Asks for a grant that is still good. It serves until it expires, since a code can be sent again. */
function requireGrant(
  { database, now }: CallContext,
  purpose: GrantPurpose,
  userId: string,
  grant: string | undefined,
): void {
  const found = database.get(
    'SELECT 1 FROM email_grants WHERE grant_hash = ? AND purpose = ? AND user_id = ? AND expires_at > ?',
    hashSecret(grant ?? ''),
    purpose,
    userId,
    now.getTime(),
  );
  if (!found) throw new ServiceError(403, 'VERIFICATION_REQUIRED');
}

const isTaken = (database: ServiceDatabase, email: string): boolean =>
  database.get('SELECT 1 FROM users WHERE email = ?', email) !== undefined;

/** Where the code goes, and whose it is when somebody is signed in. */
function recipient(
  context: CallContext,
  { purpose, email: typed, grant }: EmailSend,
): { email: string; userId: string | null } {
  if (purpose === 'signup' || purpose === 'signin') {
    if (!typed) throw new ServiceError(400, 'INVALID_EMAIL');
    return { email: typed, userId: null };
  }
  const userId = requireUser(context);
  const current = context.database.get('SELECT email FROM users WHERE id = ?', userId)?.email;
  if (purpose !== 'new-email') {
    if (typeof current !== 'string') throw new ServiceError(409, 'EMAIL_METHOD_REQUIRED');
    return { email: current, userId };
  }
  // Asked first, so that a session alone can't find out who has an account.
  requireGrant(context, 'change-email', userId, grant);
  if (!typed) throw new ServiceError(400, 'INVALID_EMAIL');
  if (typed === current) throw new ServiceError(409, 'EMAIL_UNCHANGED');
  if (isTaken(context.database, typed)) throw new ServiceError(409, 'EMAIL_IN_USE');
  return { email: typed, userId };
}

function sendCode(context: CallContext): EmailChallenge {
  const { database, now } = context;
  const request = context.body(emailSendSchema);
  const { purpose } = request;
  const { email, userId } = recipient(context, request);
  const last = database.get('SELECT max(sent_at) AS sent_at FROM email_challenges WHERE email = ?', email);
  const resendAvailableAt = Number(last?.sent_at ?? 0) + COOLDOWN_MS;
  if (resendAvailableAt > now.getTime()) throw new ServiceError(429, 'EMAIL_COOLDOWN', { resendAvailableAt });

  const id = randomUUID();
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  // A new code ends the one before it.
  database.run(
    'DELETE FROM email_challenges WHERE sent_at <= ? OR (email = ? AND purpose = ?)',
    now.getTime() - CODE_LIFETIME_MS,
    email,
    purpose,
  );
  database.run(
    'INSERT INTO email_challenges (id, purpose, email, user_id, code_hash, sent_at) VALUES (?, ?, ?, ?, ?, ?)',
    id,
    purpose,
    email,
    userId,
    hashSecret(id + code),
    now.getTime(),
  );
  // No mail leaves this computer: whoever runs the service reads the code here.
  console.log(`E-mail code for ${email}: ${code}`);
  return {
    challengeId: id,
    email,
    purpose,
    expiresAt: now.getTime() + CODE_LIFETIME_MS,
    resendAvailableAt: now.getTime() + COOLDOWN_MS,
    delivery: 'local',
  };
}

function signIn(
  { database, now, setCookie }: CallContext,
  purpose: EmailPurpose,
  email: string,
): EmailVerification {
  const user = database.get('SELECT id FROM users WHERE email = ?', email);
  if (!user && purpose === 'signin') throw new ServiceError(404, 'ACCOUNT_NOT_FOUND');
  const name = email.slice(0, email.indexOf('@')).slice(0, 20);
  const userId = user ? String(user.id) : createUser(database, { name, email }, now);
  setCookie(beginSession(database, userId, now));
  return { kind: 'signed-in', isNewAccount: !user };
}

function giveGrant({ database, now }: CallContext, purpose: GrantPurpose, userId: string): EmailVerification {
  const grant = newSecret();
  const expiresAt = now.getTime() + GRANT_LIFETIME_MS;
  database.run(
    'INSERT INTO email_grants (grant_hash, purpose, user_id, expires_at) VALUES (?, ?, ?, ?)',
    hashSecret(grant),
    purpose,
    userId,
    expiresAt,
  );
  return { kind: 'verified', grant, expiresAt };
}

/** The challenge that a code answers. One that was sent for somebody else's account counts as unknown. */
function findChallenge(context: CallContext, id: string): SqlRow {
  const { database, now } = context;
  const challenge = database.get(
    'SELECT * FROM email_challenges WHERE id = ? AND sent_at > ?',
    id,
    now.getTime() - CODE_LIFETIME_MS,
  );
  if (!challenge || (challenge.user_id !== null && challenge.user_id !== requireUser(context))) {
    throw new ServiceError(410, 'OTP_EXPIRED');
  }
  return challenge;
}

function verifyCode(context: CallContext): EmailVerification {
  const { database, sessionToken } = context;
  const { challengeId, otp } = context.body(emailVerifySchema);
  const challenge = findChallenge(context, challengeId);
  if (Number(challenge.failures) >= MOST_FAILURES) throw new ServiceError(429, 'TOO_MANY_ATTEMPTS');
  if (challenge.code_hash !== hashSecret(challengeId + otp)) {
    database.run('UPDATE email_challenges SET failures = failures + 1 WHERE id = ?', challengeId);
    throw new CountedRefusal(400, 'INVALID_OTP');
  }

  const purpose = emailPurposeSchema.parse(challenge.purpose);
  const email = String(challenge.email);
  if (purpose === 'signup' || purpose === 'signin') {
    const result = signIn(context, purpose, email);
    database.run('DELETE FROM email_challenges WHERE id = ?', challengeId);
    return result;
  }
  const userId = String(challenge.user_id);
  database.run('DELETE FROM email_challenges WHERE id = ?', challengeId);
  if (purpose !== 'new-email') return giveGrant(context, purpose, userId);
  if (isTaken(database, email)) throw new ServiceError(409, 'EMAIL_IN_USE');
  database.run('UPDATE users SET email = ? WHERE id = ?', email, userId);
  database.run('DELETE FROM email_grants WHERE user_id = ?', userId);
  if (sessionToken) endOtherSessions(database, userId, sessionToken);
  return { kind: 'email-changed' };
}

export const emailCalls: Call[] = [
  defineCall({
    method: 'POST',
    path: '/api/auth/email/send',
    access: 'open',
    reply: emailChallengeSchema,
    answer: sendCode,
  }),
  defineCall({
    method: 'POST',
    path: '/api/auth/email/verify',
    access: 'open',
    reply: emailVerificationSchema,
    answer: verifyCode,
  }),
  defineCall({
    method: 'POST',
    path: '/api/auth/email/delete-account',
    access: 'user',
    reply: z.object({ deletion: deletionReceiptSchema }),
    answer: (context) => {
      const { database, userId, now } = context;
      const { grant, receipt } = context.body(
        z.object({ grant: z.string().min(20).max(100), receipt: z.string().min(32).max(200) }),
      );
      requireGrant(context, 'delete-account', userId, grant);
      const completedAt = now.toISOString();
      noteDeletion(database, receipt, completedAt);
      deleteUser(database, userId);
      return { deletion: { receipt, state: 'complete' as const, onlineCompletedAt: completedAt } };
    },
  }),
];
