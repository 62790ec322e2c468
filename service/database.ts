import { mkdirSync, rmSync, statSync } from 'node:fs';
import { dirname } from 'node:path';
import { Database } from 'node-sqlite3-wasm';

export type SqlValue = string | number | null;
export type SqlRow = Record<string, SqlValue>;

/** The service's one database. Every statement takes its values bound, never written into it. */
export interface ServiceDatabase {
  run(sql: string, ...values: SqlValue[]): void;
  all(sql: string, ...values: SqlValue[]): SqlRow[];
  get(sql: string, ...values: SqlValue[]): SqlRow | undefined;
  /** Runs the work as a whole or, when it throws, not at all. */
  transaction<R>(work: () => R): R;
  close(): void;
}

const plainValue = (value: unknown): SqlValue =>
  typeof value === 'string' || typeof value === 'number' || value === null ? value : String(value);

const plainRow = (row: object): SqlRow =>
  Object.fromEntries(Object.entries(row).map(([column, value]) => [column, plainValue(value)]));

/** What each version of the service adds to the tables of the one before. Entries are never changed, only added. */
const migrations: readonly string[] = [
  `CREATE TABLE users (
     id TEXT PRIMARY KEY,
     name TEXT NOT NULL,
     phone_number TEXT UNIQUE,
     email TEXT UNIQUE,
     password_hash TEXT,
     locale TEXT,
     leader_id TEXT REFERENCES users (id) ON DELETE SET NULL,
     created_at TEXT NOT NULL
   ) STRICT;
   CREATE INDEX users_by_leader ON users (leader_id);
   CREATE TABLE sessions (
     token_hash TEXT PRIMARY KEY,
     user_id TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
     expires_at TEXT NOT NULL
   ) STRICT;
   CREATE INDEX sessions_by_user ON sessions (user_id);
   CREATE TABLE invites (
     code TEXT PRIMARY KEY,
     inviter_id TEXT REFERENCES users (id) ON DELETE CASCADE,
     uses_left INTEGER,
     expires_at TEXT,
     created_at TEXT NOT NULL
   ) STRICT;
   CREATE TABLE sign_in_failures (
     phone_number TEXT NOT NULL,
     at TEXT NOT NULL
   ) STRICT;
   CREATE INDEX sign_in_failures_by_phone ON sign_in_failures (phone_number, at);
   CREATE TABLE email_challenges (
     id TEXT PRIMARY KEY,
     purpose TEXT NOT NULL,
     email TEXT NOT NULL,
     user_id TEXT REFERENCES users (id) ON DELETE CASCADE,
     code_hash TEXT NOT NULL,
     failures INTEGER NOT NULL DEFAULT 0,
     sent_at INTEGER NOT NULL
   ) STRICT;
   CREATE INDEX email_challenges_by_email ON email_challenges (email);
   CREATE TABLE email_grants (
     grant_hash TEXT PRIMARY KEY,
     purpose TEXT NOT NULL,
     user_id TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
     expires_at INTEGER NOT NULL
   ) STRICT;
   CREATE TABLE deletions (
     receipt_hash TEXT PRIMARY KEY,
     completed_at TEXT NOT NULL
   ) STRICT;
   CREATE TABLE installs (
     install_id TEXT PRIMARY KEY,
     platform TEXT NOT NULL,
     app_version TEXT NOT NULL,
     channel TEXT NOT NULL,
     last_seen_at TEXT NOT NULL
   ) STRICT;
   CREATE TABLE releases (
     version_code INTEGER PRIMARY KEY,
     version TEXT NOT NULL,
     url TEXT NOT NULL,
     notes TEXT,
     published_at TEXT NOT NULL
   ) STRICT;`,
];

/** Far longer than any transaction takes. */
const STALE_LOCK_MS = 10_000;

/** SQLite here locks by a folder beside the file, which a process killed within a transaction leaves behind. */
function removeStaleLock(path: string): void {
  const lock = `${path}.lock`;
  const held = statSync(lock, { throwIfNoEntry: false });
  if (held && Date.now() - held.mtimeMs > STALE_LOCK_MS) rmSync(lock, { recursive: true });
}

/** Opens the database at a path, made when it is missing; fails without touching a file that is none of ours. */
export function openServiceDatabase(path: string): ServiceDatabase {
  mkdirSync(dirname(path), { recursive: true });
  removeStaleLock(path);
  const database = new Database(path);
  const all = (sql: string, ...values: SqlValue[]) => database.all(sql, values).map(plainRow);
  const transaction = <R>(work: () => R): R => {
    database.exec('BEGIN IMMEDIATE');
    try {
      const result = work();
      database.exec('COMMIT');
      return result;
    } catch (error) {
      // A failed COMMIT may have ended the transaction already; the first error tells what went wrong.
      if (database.inTransaction) database.exec('ROLLBACK');
      throw error;
    }
  };
  try {
    const version = Number(all('PRAGMA user_version')[0]?.user_version ?? 0);
    if (version > migrations.length) {
      throw new Error('It was written by a newer version of the service.');
    }
    database.exec('PRAGMA foreign_keys = ON');
    migrations.slice(version).forEach((migration, index) => {
      transaction(() => {
        database.exec(migration);
        database.exec(`PRAGMA user_version = ${version + index + 1}`);
      });
    });
  } catch (error) {
    database.close();
    throw error;
  }
  return {
    run: (sql, ...values) => {
      database.run(sql, values);
    },
    all,
    get: (sql, ...values) => all(sql, ...values)[0],
    transaction,
    close: () => database.close(),
  };
}
