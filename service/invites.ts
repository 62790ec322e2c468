import { randomInt } from 'node:crypto';
import type { ServiceDatabase } from './database';

/** Without the letters and digits that are taken for one another. */
const LETTERS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';

const newInviteCode = (): string =>
  Array.from({ length: 8 }, () => LETTERS[randomInt(LETTERS.length)]).join('');

/** The code that anybody can sign up with on this computer; made at the first start. */
export function openInvite(database: ServiceDatabase, now: Date): string {
  const stored = database.get('SELECT code FROM invites WHERE inviter_id IS NULL AND uses_left IS NULL');
  if (stored) return String(stored.code);
  const code = newInviteCode();
  database.run('INSERT INTO invites (code, created_at) VALUES (?, ?)', code, now.toISOString());
  return code;
}
