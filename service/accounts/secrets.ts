import { createHash, randomBytes, scrypt, timingSafeEqual } from 'node:crypto';

const KEY_LENGTH = 32;

/** A random text that nobody can guess. */
export const newSecret = (): string => randomBytes(32).toString('base64url');

/** What is kept of a random secret: enough to know it again. */
export const hashSecret = (secret: string): string => createHash('sha256').update(secret).digest('hex');

/** Slow on purpose, and done beside everything else. */
const deriveKey = (password: string, salt: Buffer): Promise<Buffer> =>
  new Promise((resolve, reject) => {
    scrypt(password, salt, KEY_LENGTH, (error, key) => (error ? reject(error) : resolve(key)));
  });

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${(await deriveKey(password, salt)).toString('hex')}`;
}

const nobodysHash = `${'0'.repeat(32)}:${'0'.repeat(2 * KEY_LENGTH)}`;

/** Whether a password fits its hash. Without one it takes as long, so that nobody learns who has an account. */
export async function isPassword(password: string, hash: string | undefined): Promise<boolean> {
  const [salt = '', key = ''] = (hash ?? nobodysHash).split(':');
  const given = await deriveKey(password, Buffer.from(salt, 'hex'));
  return timingSafeEqual(given, Buffer.from(key, 'hex')) && hash !== undefined;
}
