import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { Database } from 'node-sqlite3-wasm';
import type { SqliteDatabase, SqliteRow, SqliteValue } from './sqliteDatabase';

export type { SqliteDatabase, SqliteRow, SqliteValue } from './sqliteDatabase';

export interface NodeDatabase extends SqliteDatabase {
  close(): void;
}

const plainValue = (value: unknown): SqliteValue =>
  typeof value === 'string' || typeof value === 'number' || value === null ? value : String(value);

const plainRow = (row: object): SqliteRow =>
  Object.fromEntries(Object.entries(row).map(([column, value]) => [column, plainValue(value)]));

/** Opens a database at a path of this computer; ":memory:" is one of its own that is never written to disk. */
export const openDatabaseFile = (path: string): NodeDatabase => {
  const database = new Database(path);
  return {
    exec: async (sql) => database.exec(sql),
    run: async (sql, values) => {
      database.run(sql, values);
    },
    all: async (sql, values = []) => database.all(sql, values).map(plainRow),
    close: () => database.close(),
  };
};

const shared = new Map<string, NodeDatabase>();
let folder: string | undefined;

/** Keeps the app's databases as files in a folder, for a test that needs them; without one, in memory again. */
export const keepDatabasesIn = (next?: string): void => {
  for (const database of shared.values()) database.close();
  shared.clear();
  folder = next;
};

const pathOf = (name: string): string => (folder === undefined ? ':memory:' : join(folder, name));

const connectionTo = (name: string): NodeDatabase => {
  const database = shared.get(name) ?? openDatabaseFile(pathOf(name));
  shared.set(name, database);
  return database;
};

/** The app's databases as tests see them: empty at the start of each run, and not written to disk. */
export const openDatabase = async (name: string): Promise<SqliteDatabase> => {
  connectionTo(name);
  return {
    exec: async (sql) => connectionTo(name).exec(sql),
    run: async (sql, values) => connectionTo(name).run(sql, values),
    all: async (sql, values) => connectionTo(name).all(sql, values),
  };
};

export const deleteDatabase = async (name: string): Promise<void> => {
  shared.get(name)?.close();
  shared.delete(name);
  if (folder === undefined) return;
  for (const companion of ['', '-wal', '-shm', '-journal'])
    rmSync(join(folder, name + companion), { force: true });
};
