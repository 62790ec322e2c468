import { openDatabase, type SqliteDatabase } from '@/platform/sqlite';
import { createQueue, type Queue } from '@/state';

/** A database file and the queue in which its users take turns: a transaction holds the whole connection. */
export interface SharedDatabase {
  open(): Promise<SqliteDatabase>;
  queue: Queue;
}

/** The app's one database. */
export const deviceDatabase: SharedDatabase = {
  open: () => openDatabase('wrenfold.db'),
  queue: createQueue(),
};
