import type { SqliteDatabase } from '@/platform/sqlite';
import { deviceDatabase, type SharedDatabase } from '../deviceDatabase';

/** Keeps texts of any length by key. The phone's own store of texts may fail near 2 MB. */
export interface LongTexts {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  /** Stores all of them or none. */
  setItems(items: Readonly<Record<string, string>>): Promise<void>;
  removeItem(key: string): Promise<void>;
  clear(): Promise<void>;
}

const createTable = 'CREATE TABLE IF NOT EXISTS long_texts(key TEXT PRIMARY KEY, value TEXT NOT NULL)';

export function createLongTexts({ open, queue }: SharedDatabase): LongTexts {
  const use = <R>(work: (database: SqliteDatabase) => Promise<R>): Promise<R> =>
    queue.run(async () => {
      const database = await open();
      // A reset may have replaced the file since the last use.
      await database.exec(createTable);
      return work(database);
    });

  const setItems = (items: Readonly<Record<string, string>>): Promise<void> => {
    const rows = Object.entries(items);
    const places = rows.map(() => '(?,?)').join();
    return use((database) =>
      database.run(`INSERT OR REPLACE INTO long_texts(key,value) VALUES ${places}`, rows.flat()),
    );
  };

  return {
    getItem: (key) =>
      use(async (database) => {
        const [row] = await database.all('SELECT value FROM long_texts WHERE key=?', [key]);
        return typeof row?.value === 'string' ? row.value : null;
      }),
    setItem: (key, value) => setItems({ [key]: value }),
    setItems,
    removeItem: (key) => use((database) => database.run('DELETE FROM long_texts WHERE key=?', [key])),
    clear: () => use((database) => database.exec('DELETE FROM long_texts')),
  };
}

export const longTexts = createLongTexts(deviceDatabase);
