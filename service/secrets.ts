import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

const KEY_LENGTH = 32;

/** A random text that nobody can guess. */
export const newSecret = (): string => randomBytes(32).toString('base64url');

/** What is kept of a random secret: enough to know it again. */
export const hashSecret = (secret: string): string => createHash('sha256').update(secret).digest('hex');

export function hashPassword(password: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${scryptSync(password, salt, KEY_LENGTH).toString('hex')}`;
}

const nobodysHash = hashPassword(newSecret());

/** Whether a password fits its hash. Without one it takes as long, so that nobody learns who has an account. */
export function isPassword(password: string, hash: string | undefined): boolean {
  const [salt = '', key = ''] = (hash ?? nobodysHash).split(':');
  const given = scryptSync(password, Buffer.from(salt, 'hex'), KEY_LENGTH);
  return timingSafeEqual(given, Buffer.from(key, 'hex')) && hash !== undefined;
}
