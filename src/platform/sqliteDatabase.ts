import { deleteDatabaseAsync, type SQLiteDatabase as ExpoDatabase } from 'expo-sqlite';

export type SqliteValue = string | number | null;
export type SqliteRow = Record<string, SqliteValue>;

/** One connection to a database file. Its statements run in the order in which they were asked for. */
export interface SqliteDatabase {
  /** Runs one or more statements that take no values. */
  exec(sql: string): Promise<void>;
  run(sql: string, values: SqliteValue[]): Promise<void>;
  all(sql: string, values?: SqliteValue[]): Promise<SqliteRow[]>;
}

/** The app's database files by name. All openings of one share a connection, which `connect` makes. */
export const createDatabases = (connect: (name: string) => Promise<ExpoDatabase>) => {
  const connections = new Map<string, Promise<ExpoDatabase>>();

  const connectionTo = (name: string): Promise<ExpoDatabase> => {
    const known = connections.get(name);
    if (known) return known;
    const connection = connect(name).catch((error) => {
      connections.delete(name);
      throw error;
    });
    connections.set(name, connection);
    return connection;
  };

  return {
    /** Opens a database file of the app, making it when it is missing. */
    async openDatabase(name: string): Promise<SqliteDatabase> {
      await connectionTo(name);
      return {
        exec: async (sql) => (await connectionTo(name)).execAsync(sql),
        async run(sql, values) {
          // runAsync would hide the reason of a failure behind that of the clean-up after it.
          const statement = await (await connectionTo(name)).prepareAsync(sql);
          try {
            await statement.executeAsync(values);
          } finally {
            await statement.finalizeAsync().catch(() => undefined);
          }
        },
        all: async (sql, values = []) => (await connectionTo(name)).getAllAsync<SqliteRow>(sql, values),
      };
    },

    /** Deletes a database file with all that it holds, even a damaged one. Who has it open goes on with an empty one. */
    async deleteDatabase(name: string): Promise<void> {
      const connection = await connections.get(name)?.catch(() => undefined);
      connections.delete(name);
      // A damaged file may not even close well. What counts is whether it can be deleted.
      await connection?.closeAsync().catch(() => undefined);
      await deleteDatabaseAsync(name);
      for (const companion of ['-wal', '-shm', '-journal']) {
        await deleteDatabaseAsync(name + companion).catch(() => undefined); // there may be none
      }
    },
  };
};
