import { z } from 'zod';
import {
  deleteAccountSchema,
  inviteCheckResultSchema,
  inviteCheckSchema,
  PRIVACY_CONSENT_VERSION,
  phoneSignInSchema,
  phoneSignUpSchema,
} from '@/data/schemas';
import { type Call, type CallContext, defineCall, type Step } from '../calls/call';
import { ServiceError } from '../calls/serviceError';
import { findInvite, type Invite, spendInvite } from './invites';
import { hashPassword, isPassword } from './secrets';
import { beginSession } from './sessions';
import { createUser, deleteUser, noteDeletion } from './users';

const MOST_FAILURES = 10;
const FAILURES_COUNT_MS = 60_000;

const doneSchema = z.object({ status: z.literal(true) });

/**
 * Does something for the user of a phone number when the password is theirs, and tells whether it was. Only so many
 * tries a minute may fail.
 */
async function withPassword(
  { database, now, step }: CallContext & { step: Step },
  phoneNumber: string,
  password: string,
  work: (userId: string) => void,
): Promise<boolean> {
  const at = now.toISOString();
  const readHash = (): string | undefined => {
    const hash = database.get(
      'SELECT password_hash FROM users WHERE phone_number = ?',
      phoneNumber,
    )?.password_hash;
    return typeof hash === 'string' ? hash : undefined;
  };
  const hash = step(() => {
    const since = new Date(now.getTime() - FAILURES_COUNT_MS).toISOString();
    database.run('DELETE FROM sign_in_failures WHERE at <= ?', since);
    const failures = database.get(
      'SELECT count(*) AS count FROM sign_in_failures WHERE phone_number = ?',
      phoneNumber,
    );
    if (Number(failures?.count) >= MOST_FAILURES) throw new ServiceError(429, 'TOO_MANY_REQUESTS');
    // Counted beforehand, since many can be tried while one is being compared.
    database.run('INSERT INTO sign_in_failures (phone_number, at) VALUES (?, ?)', phoneNumber, at);
    return readHash();
  });
  if (!(await isPassword(password, hash))) return false;
  return step(() => {
    database.run(
      `DELETE FROM sign_in_failures
       WHERE rowid = (SELECT max(rowid) FROM sign_in_failures WHERE phone_number = ? AND at = ?)`,
      phoneNumber,
      at,
    );
    // The account may have been deleted in the meantime.
    const user = database.get(
      'SELECT id FROM users WHERE phone_number = ? AND password_hash = ?',
      phoneNumber,
      hash ?? null,
    );
    if (user) work(String(user.id));
    return user !== undefined;
  });
}

/** The invite that a sign-up names, once nothing stands against it. */
function checkSignUp({ database, body, now }: CallContext): Invite {
  const { code, phoneNumber, consentVersion } = body(phoneSignUpSchema);
  const invite = findInvite(database, code, now);
  if (consentVersion !== PRIVACY_CONSENT_VERSION) throw new ServiceError(409, 'CONSENT_OUTDATED');
  if (database.get('SELECT 1 FROM users WHERE phone_number = ?', phoneNumber)) {
    throw new ServiceError(409, 'PHONE_TAKEN');
  }
  return invite;
}

export const phoneCalls: Call[] = [
  defineCall({
    method: 'POST',
    path: '/api/auth/invite/check',
    access: 'open',
    reply: inviteCheckResultSchema,
    answer: ({ database, body, now }) => findInvite(database, body(inviteCheckSchema).code, now),
  }),
  defineCall({
    method: 'POST',
    path: '/api/auth/invite/sign-up',
    access: 'open',
    reply: doneSchema,
    answerInSteps: async (context) => {
      const { database, now, step } = context;
      const { phoneNumber, password, name, joinTeam } = context.body(phoneSignUpSchema);
      step(() => checkSignUp(context));
      const passwordHash = await hashPassword(password);
      step(() => {
        const { code, inviter } = checkSignUp(context);
        spendInvite(database, code);
        const leaderId = joinTeam ? inviter?.id : undefined;
        const userId = createUser(database, { name, phoneNumber, passwordHash, leaderId }, now);
        context.setCookie(beginSession(database, userId, now));
      });
      return { status: true };
    },
  }),
  defineCall({
    method: 'POST',
    path: '/api/auth/phone/sign-in',
    access: 'open',
    reply: doneSchema,
    answerInSteps: async (context) => {
      const { database, now, setCookie } = context;
      const { phoneNumber, password } = context.body(phoneSignInSchema);
      const isSignedIn = await withPassword(context, phoneNumber, password, (userId) =>
        setCookie(beginSession(database, userId, now)),
      );
      if (!isSignedIn) throw new ServiceError(401, 'INVALID_PHONE_OR_PASSWORD');
      return { status: true };
    },
  }),
  defineCall({
    method: 'POST',
    path: '/api/auth/phone/delete-account',
    access: 'user',
    reply: doneSchema,
    answerInSteps: async (context) => {
      const { database, userId, now } = context;
      const { password } = context.body(deleteAccountSchema);
      const phone = database.get('SELECT phone_number FROM users WHERE id = ?', userId)?.phone_number;
      const isDeleted = await withPassword(context, String(phone), password, (id) => {
        // A phone that the answer doesn't reach knows the id of its user.
        noteDeletion(database, id, now.toISOString());
        deleteUser(database, id);
      });
      if (!isDeleted) throw new ServiceError(403, 'INVALID_PASSWORD');
      return { status: true };
    },
  }),
];
