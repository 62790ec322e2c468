import { randomUUID } from 'node:crypto';
import {
  deleteAccountSchema,
  inviteCheckSchema,
  PRIVACY_CONSENT_VERSION,
  phoneSignInSchema,
  phoneSignUpSchema,
} from '@/data/schemas';
import { deleteUser } from './accounts';
import type { Call } from './calls';
import type { ServiceDatabase } from './database';
import { findInvite, useInvite } from './invites';
import { hashPassword, isPassword } from './secrets';
import { CountedRefusal, ServiceError } from './serviceError';
import { beginSession } from './sessions';

const MOST_FAILURES = 10;
const FAILURES_COUNT_MS = 60_000;

/** Refuses another try when too many failed within the last minute. */
function limitFailures(database: ServiceDatabase, phoneNumber: string, now: Date): void {
  const since = new Date(now.getTime() - FAILURES_COUNT_MS).toISOString();
  database.run('DELETE FROM sign_in_failures WHERE at <= ?', since);
  const failures = database.get(
    'SELECT count(*) AS count FROM sign_in_failures WHERE phone_number = ?',
    phoneNumber,
  );
  if (Number(failures?.count) >= MOST_FAILURES) throw new ServiceError(429, 'TOO_MANY_REQUESTS');
}

const countFailure = (database: ServiceDatabase, phoneNumber: string, now: Date): void =>
  database.run(
    'INSERT INTO sign_in_failures (phone_number, at) VALUES (?, ?)',
    phoneNumber,
    now.toISOString(),
  );

const storedHash = (hash: string | number | null | undefined): string | undefined =>
  typeof hash === 'string' ? hash : undefined;

export const phoneCalls: Call[] = [
  {
    method: 'POST',
    path: '/api/auth/invite/check',
    access: 'open',
    answer: ({ database, body, now }) => {
      const { inviter } = findInvite(database, body(inviteCheckSchema).code, now);
      return { inviter: inviter && { name: inviter.name } };
    },
  },
  {
    method: 'POST',
    path: '/api/auth/invite/sign-up',
    access: 'open',
    answer: ({ database, body, now, setCookie }) => {
      const { code, phoneNumber, password, name, consentVersion, joinTeam } = body(phoneSignUpSchema);
      const invite = findInvite(database, code, now);
      if (consentVersion !== PRIVACY_CONSENT_VERSION) throw new ServiceError(409, 'CONSENT_OUTDATED');
      if (database.get('SELECT 1 FROM users WHERE phone_number = ?', phoneNumber)) {
        throw new ServiceError(409, 'PHONE_TAKEN');
      }
      useInvite(database, invite.code);
      const userId = randomUUID();
      database.run(
        `INSERT INTO users (id, name, phone_number, password_hash, leader_id, created_at)
         VALUES (?, ?, ?, ?, ?, ?)`,
        userId,
        name,
        phoneNumber,
        hashPassword(password),
        joinTeam && invite.inviter ? invite.inviter.id : null,
        now.toISOString(),
      );
      setCookie(beginSession(database, userId, now));
      return { status: true };
    },
  },
  {
    method: 'POST',
    path: '/api/auth/phone/sign-in',
    access: 'open',
    answer: ({ database, body, now, setCookie }) => {
      const { phoneNumber, password } = body(phoneSignInSchema);
      limitFailures(database, phoneNumber, now);
      const user = database.get('SELECT id, password_hash FROM users WHERE phone_number = ?', phoneNumber);
      if (!isPassword(password, storedHash(user?.password_hash)) || !user) {
        countFailure(database, phoneNumber, now);
        throw new CountedRefusal(401, 'INVALID_PHONE_OR_PASSWORD');
      }
      setCookie(beginSession(database, String(user.id), now));
      return { status: true };
    },
  },
  {
    method: 'POST',
    path: '/api/auth/phone/delete-account',
    access: 'user',
    answer: ({ database, body, userId, now }) => {
      const { password } = body(deleteAccountSchema);
      const user = database.get('SELECT phone_number, password_hash FROM users WHERE id = ?', userId);
      const phoneNumber = String(user?.phone_number);
      limitFailures(database, phoneNumber, now);
      if (!isPassword(password, storedHash(user?.password_hash))) {
        countFailure(database, phoneNumber, now);
        throw new CountedRefusal(403, 'INVALID_PASSWORD');
      }
      deleteUser(database, userId);
      return { status: true };
    },
  },
];
