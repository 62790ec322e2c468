import { randomUUID } from 'node:crypto';
import type { ServiceDatabase } from '../database/database';
import { hashSecret } from './secrets';

export interface NewUser {
  name: string;
  phoneNumber?: string;
  email?: string;
  passwordHash?: string;
  leaderId?: string;
}

/** Gives the id of the new user. */
export function createUser(database: ServiceDatabase, user: NewUser, now: Date): string {
  const id = randomUUID();
  database.run(
    `INSERT INTO users (id, epoch, name, phone_number, email, password_hash, leader_id, created_at)
     VALUES (?, ?, ?, ?, ?, ?, ?, ?)`,
    id,
    randomUUID(),
    user.name,
    user.phoneNumber ?? null,
    user.email ?? null,
    user.passwordHash ?? null,
    user.leaderId ?? null,
    now.toISOString(),
  );
  return id;
}

/** Deletes a user with all their rows and sessions, for good. */
export function deleteUser(database: ServiceDatabase, userId: string): void {
  database.erase();
  // These know the number and the address only: tries to sign in come before anybody is signed in.
  database.run(
    'DELETE FROM sign_in_failures WHERE phone_number = (SELECT phone_number FROM users WHERE id = ?)',
    userId,
  );
  database.run('DELETE FROM email_challenges WHERE email = (SELECT email FROM users WHERE id = ?)', userId);
  database.run('DELETE FROM users WHERE id = ?', userId);
}

/** Lets whoever knows the receipt ask later whether the account is gone. */
export const noteDeletion = (database: ServiceDatabase, receipt: string, completedAt: string): void =>
  database.run(
    `INSERT INTO deletions (receipt_hash, completed_at) VALUES (?, ?)
     ON CONFLICT (receipt_hash) DO UPDATE SET completed_at = excluded.completed_at`,
    hashSecret(receipt),
    completedAt,
  );
