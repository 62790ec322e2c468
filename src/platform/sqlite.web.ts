import { openDatabaseAsync } from 'expo-sqlite';
import { expoDatabase, type SqliteDatabase } from './sqliteDatabase';

export type { SqliteDatabase, SqliteRow, SqliteValue } from './sqliteDatabase';

let onlyTab: Promise<void> | undefined;

/** Two tabs can't share the browser's database files: a second one waits here until the first is closed. */
const becomeOnlyTab = (): Promise<void> => {
  onlyTab ??= new Promise((resolve, reject) => {
    const heldUntilClosed = (): Promise<never> => {
      resolve();
      return new Promise(() => undefined);
    };
    navigator.locks.request('wrenfold:sqlite', heldUntilClosed).catch(reject);
  });
  return onlyTab;
};

/** Opens a database file of the app, making it when it is missing. Openings of one name share a connection. */
export const openDatabase = async (name: string): Promise<SqliteDatabase> => {
  await becomeOnlyTab();
  const database = expoDatabase(await openDatabaseAsync(name));
  // The browser's SQLite has a write-ahead log only with this lock, and stores a page at a time: large ones make the
  // writing of a long text ten times as fast.
  await database.exec('PRAGMA locking_mode=EXCLUSIVE; PRAGMA page_size=65536;');
  return database;
};
