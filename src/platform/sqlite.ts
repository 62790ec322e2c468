import { openDatabaseAsync } from 'expo-sqlite';
import { expoDatabase, type SqliteDatabase } from './sqliteDatabase';

export type { SqliteDatabase, SqliteRow, SqliteValue } from './sqliteDatabase';

/** Opens a database file of the app, making it when it is missing. Openings of one name share a connection. */
export const openDatabase = async (name: string): Promise<SqliteDatabase> =>
  expoDatabase(await openDatabaseAsync(name));
