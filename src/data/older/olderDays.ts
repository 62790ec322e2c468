import { changeMatterDays, type DayChange, type MatterDay, readMatterDays } from '@/core';
import type { SqliteDatabase } from '@/platform/sqlite';
import { openOnce } from '../repository/openOnce';
import { inTransaction } from '../repository/transaction';
import type { SetAsideRecord } from '../state/localState';
import { readRecoverableDays } from '../state/recoverableLists';
import { storedJson, storedList } from './storedJson';

const table = `
PRAGMA journal_mode=WAL;
CREATE TABLE IF NOT EXISTS days_state(id INTEGER PRIMARY KEY CHECK(id=1), payload TEXT NOT NULL);
PRAGMA user_version=1;`;

/** The database in which older versions kept the count days. */
export const createOlderDays = (openDatabase: () => Promise<SqliteDatabase>) => {
  const open = openOnce(openDatabase, (database) => database.exec(table));

  const storedText = async (database: SqliteDatabase): Promise<string | undefined> => {
    const [row] = await database.all('SELECT payload FROM days_state WHERE id=1');
    return row && String(row.payload);
  };

  return {
    loadDays: async (): Promise<MatterDay[]> => readMatterDays(await storedText(await open())),

    /** The days that can be read; the others are set aside. */
    async loadRecoverableDays(unreadable: SetAsideRecord[]): Promise<MatterDay[]> {
      const text = await storedText(await open());
      return text ? readRecoverableDays(storedList(storedJson(text)), unreadable) : [];
    },

    async commitDay(change: DayChange): Promise<MatterDay[]> {
      const database = await open();
      const store = async (): Promise<MatterDay[]> => {
        const days = changeMatterDays(readMatterDays(await storedText(database)), change);
        await database.run('INSERT OR REPLACE INTO days_state(id,payload) VALUES(1,?)', [
          JSON.stringify(days),
        ]);
        return days;
      };
      return inTransaction(database, store, 'EXCLUSIVE');
    },
  };
};

export type OlderDays = ReturnType<typeof createOlderDays>;
