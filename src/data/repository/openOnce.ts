import type { SqliteDatabase } from '@/platform/sqlite';

/** Opens a database when it is first needed. A failed opening is forgotten, so the next call tries again. */
export const openOnce = (
  openDatabase: () => Promise<SqliteDatabase>,
  prepare: (database: SqliteDatabase) => Promise<void>,
): (() => Promise<SqliteDatabase>) => {
  let opening: Promise<SqliteDatabase> | undefined;
  const open = async (): Promise<SqliteDatabase> => {
    const database = await openDatabase();
    await prepare(database);
    return database;
  };
  return () => {
    opening ??= open().catch((error) => {
      opening = undefined;
      throw error;
    });
    return opening;
  };
};
