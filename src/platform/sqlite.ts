import { openDatabaseAsync } from 'expo-sqlite';
import { createDatabases } from './sqliteDatabase';

export type { SqliteDatabase, SqliteRow, SqliteValue } from './sqliteDatabase';

export const { openDatabase, deleteDatabase } = createDatabases((name) => openDatabaseAsync(name));
