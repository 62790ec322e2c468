import type { SQLiteDatabase as ExpoDatabase } from 'expo-sqlite';

export type SqliteValue = string | number | null;
export type SqliteRow = Record<string, SqliteValue>;

/** One connection to a database file. Its statements run in the order in which they were asked for. */
export interface SqliteDatabase {
  /** Runs one or more statements that take no values. */
  exec(sql: string): Promise<void>;
  run(sql: string, values: SqliteValue[]): Promise<void>;
  all(sql: string, values?: SqliteValue[]): Promise<SqliteRow[]>;
}

export const expoDatabase = (database: ExpoDatabase): SqliteDatabase => ({
  exec: (sql) => database.execAsync(sql),
  async run(sql, values) {
    // runAsync would hide the reason of a failure behind that of the clean-up after it.
    const statement = await database.prepareAsync(sql);
    try {
      await statement.executeAsync(values);
    } finally {
      await statement.finalizeAsync().catch(() => undefined);
    }
  },
  all: (sql, values = []) => database.getAllAsync<SqliteRow>(sql, values),
});
