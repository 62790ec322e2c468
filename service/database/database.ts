import { mkdirSync, rmSync } from 'node:fs';
import { dirname } from 'node:path';
import { Database, type Statement } from 'node-sqlite3-wasm';
import { ServiceError } from '../calls/serviceError';
import { ownDatabase } from './databaseOwner';
import { migrations } from './migrations';

export type SqlValue = string | number | Uint8Array | null;
export type SqlRow = Record<string, SqlValue>;

/** The service's one database. Every statement takes its values bound, never written into it. */
export interface ServiceDatabase {
  run(sql: string, ...values: SqlValue[]): void;
  all(sql: string, ...values: SqlValue[]): SqlRow[];
  get(sql: string, ...values: SqlValue[]): SqlRow | undefined;
  /** Runs the work as a whole or, when it throws, not at all. */
  transaction<R>(work: () => R): R;
  /** Leaves no trace of what the running transaction deletes, in the file or beside it. */
  erase(): void;
  close(): void;
}

const isRow = (row: object): row is SqlRow => Object.values(row).every((value) => typeof value !== 'bigint');

const refuseCutTexts = (values: SqlValue[]): void => {
  // SQLite ends a text at its first NUL character and would keep the rest from us without a word.
  if (values.some((value) => typeof value === 'string' && value.includes('\0'))) {
    throw new ServiceError(400, 'INVALID_INPUT');
  }
};

/** Keeps each statement ready for its next use, which costs a fraction of preparing it anew. */
function preparedStatements(database: Database) {
  const ready = new Map<string, Statement>();
  const end = (statement: Statement): void => {
    try {
      statement.finalize();
    } catch {
      // Ending a statement that failed tells its failure once more.
    }
  };
  return {
    use<R>(sql: string, work: (statement: Statement) => R): R {
      const statement = ready.get(sql) ?? database.prepare(sql);
      ready.delete(sql);
      try {
        const result = work(statement);
        ready.set(sql, statement);
        return result;
      } catch (error) {
        end(statement);
        throw error;
      }
    },
    end: () => ready.forEach(end),
  };
}

function prepareTables(database: Database): void {
  // The library takes the lock of its own process for another's and would never undo what a killed one left half done.
  // With one owner for as long as it runs, SQLite keeps a log that needs no such lock.
  database.exec('PRAGMA locking_mode = EXCLUSIVE');
  const version = Number(database.get('PRAGMA user_version')?.user_version);
  if (version > migrations.length) throw new Error('It was written by a newer version of the service.');
  if (version === 0 && database.get('SELECT 1 FROM sqlite_master')) {
    throw new Error('It belongs to another program.');
  }
  database.exec('PRAGMA journal_mode = WAL; PRAGMA foreign_keys = ON; PRAGMA secure_delete = ON');
  migrations.slice(version).forEach((migration, index) => {
    database.exec(`BEGIN; ${migration}; PRAGMA user_version = ${version + index + 1}; COMMIT`);
  });
}

/**
 * Opens the database at a path, made when it is missing; fails without touching a file that is none of ours or that
 * another service uses. ":memory:" is a new one that is never written to disk.
 */
export function openServiceDatabase(path: string): ServiceDatabase {
  const isFile = path !== ':memory:';
  if (isFile) mkdirSync(dirname(path), { recursive: true });
  const release = isFile ? ownDatabase(path) : () => undefined;
  // Left by an owner that was killed.
  if (isFile) rmSync(`${path}.lock`, { recursive: true, force: true });
  const database = new Database(path);
  const statements = preparedStatements(database);
  const close = (): void => {
    statements.end();
    database.close();
    release();
  };
  try {
    prepareTables(database);
  } catch (error) {
    close();
    throw error;
  }

  let erases = false;
  const all = (sql: string, ...values: SqlValue[]): SqlRow[] => {
    refuseCutTexts(values);
    const rows = statements.use(sql, (statement) => statement.all(values));
    if (!rows.every(isRow)) throw new Error('A number is too large to be read exactly.');
    return rows;
  };
  return {
    run: (sql, ...values) => {
      refuseCutTexts(values);
      statements.use(sql, (statement) => statement.run(values));
    },
    all,
    get: (sql, ...values) => all(sql, ...values)[0],
    transaction: (work) => {
      database.exec('BEGIN IMMEDIATE');
      erases = false;
      try {
        const result = work();
        database.exec('COMMIT');
        if (erases) database.exec('PRAGMA wal_checkpoint(TRUNCATE)');
        return result;
      } catch (error) {
        // A failed COMMIT may have ended the transaction already; the first error tells what went wrong.
        if (database.inTransaction) database.exec('ROLLBACK');
        throw error;
      }
    },
    erase: () => {
      erases = true;
    },
    close,
  };
}
