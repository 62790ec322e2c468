import type { ServiceDatabase } from '../database/database';
import { hashSecret, newSecret } from './secrets';

const COOKIE = 'wrenfold_session';
const LIFETIME_MS = 90 * 86_400_000;

export const sessionExpiry = (now: Date): string => new Date(now.getTime() + LIFETIME_MS).toISOString();

/** Begins a session and gives its cookie. Only a hash of the token is kept, and nothing of those that have ended. */
export function beginSession(database: ServiceDatabase, userId: string, now: Date): string {
  const token = newSecret();
  database.run('DELETE FROM sessions WHERE expires_at <= ?', now.toISOString());
  database.run(
    'INSERT INTO sessions (token_hash, user_id, expires_at) VALUES (?, ?, ?)',
    hashSecret(token),
    userId,
    sessionExpiry(now),
  );
  return `${COOKIE}=${token}; Path=/; HttpOnly; SameSite=Lax`;
}

/** The session token among the cookies of a request. */
export function sessionToken(cookies: string | undefined): string | undefined {
  for (const cookie of cookies?.split(';') ?? []) {
    const [name, value] = cookie.trim().split('=');
    if (name === COOKIE && value) return value;
  }
  return undefined;
}

/** The user whose session a token holds; none for an unknown or expired one. */
export function sessionUser(
  database: ServiceDatabase,
  token: string | undefined,
  now: Date,
): string | undefined {
  if (!token) return undefined;
  const row = database.get(
    'SELECT user_id FROM sessions WHERE token_hash = ? AND expires_at > ?',
    hashSecret(token),
    now.toISOString(),
  );
  return row && String(row.user_id);
}

export const extendSession = (database: ServiceDatabase, token: string, now: Date): void =>
  database.run(
    'UPDATE sessions SET expires_at = ? WHERE token_hash = ?',
    sessionExpiry(now),
    hashSecret(token),
  );

export const endSession = (database: ServiceDatabase, token: string): void =>
  database.run('DELETE FROM sessions WHERE token_hash = ?', hashSecret(token));

export const endOtherSessions = (database: ServiceDatabase, userId: string, token: string): void =>
  database.run('DELETE FROM sessions WHERE user_id = ? AND token_hash <> ?', userId, hashSecret(token));
