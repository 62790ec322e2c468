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

/** The app's databases as tests see them: empty at the start of each run, and never written to disk. */
export const openDatabase = async (name: string): Promise<SqliteDatabase> => {
  const database = shared.get(name) ?? openDatabaseFile(':memory:');
  shared.set(name, database);
  return database;
};
