import type { SqliteDatabase } from '@/platform/sqlite';

/** Runs work as one transaction: all of it is stored, or nothing. */
export const inTransaction = async <R>(
  database: SqliteDatabase,
  work: () => Promise<R>,
  lock: 'IMMEDIATE' | 'EXCLUSIVE' = 'IMMEDIATE',
): Promise<R> => {
  await database.exec(`BEGIN ${lock};`);
  try {
    const result = await work();
    await database.exec('COMMIT;');
    return result;
  } catch (error) {
    // SQLite has rolled back by itself after some errors; what matters to the caller is the first one.
    await database.exec('ROLLBACK;').catch(() => undefined);
    throw error;
  }
};
