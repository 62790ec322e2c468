import type { SqliteDatabase, SqliteValue } from '@/platform/sqlite';
import { createQueue } from '@/state';
import { lazyCopy } from '../json/copies';
import { sameJson } from '../json/sameJson';
import type { LocalState } from '../state/localState';
import { readDocument } from '../state/readLocalState';
import { openOnce } from './openOnce';
import { inTransaction } from './transaction';

export interface StateUpdate<R> {
  /** The state to store. */
  state: LocalState;
  result: R;
}

/** Keeps the one stored state. Its operations run one after another. */
export interface LocalStateStore {
  read(): Promise<LocalState>;
  /** Runs a change in a transaction. The change leaves the state that it is given as it is and returns the next. */
  update<R>(change: (state: LocalState) => StateUpdate<R>): Promise<R>;
  /** Stores a state in place of whatever was there. */
  replace(state: LocalState): Promise<void>;
}

interface StoredRow {
  /** The database's count of changes by others; as long as it stays, the row is as it was last seen. */
  version: SqliteValue | undefined;
  document: unknown;
  /** What reading makes of the document. All readers share it, so it is never altered. */
  state?: LocalState;
}

const createTable =
  'PRAGMA journal_mode=WAL; CREATE TABLE IF NOT EXISTS local_repository_state(id INTEGER PRIMARY KEY CHECK(id=1), payload TEXT NOT NULL);';

/** The store over a database file. `firstState` makes the first state when there is none yet. */
export const createSqliteStateStore = (
  openDatabase: () => Promise<SqliteDatabase>,
  firstState: () => Promise<LocalState>,
): LocalStateStore => {
  const queue = createQueue();
  const checked = new WeakSet<object>();
  let hasRow = false;
  let lastRow: StoredRow | undefined;

  const open = openOnce(openDatabase, (database) => database.exec(createTable));

  const payload = async (database: SqliteDatabase): Promise<SqliteValue | undefined> =>
    (await database.all('SELECT payload FROM local_repository_state WHERE id=1'))[0]?.payload;

  const openWithRow = async (): Promise<SqliteDatabase> => {
    const database = await open();
    if (!hasRow && (await payload(database)) === undefined) {
      await database.run('INSERT OR IGNORE INTO local_repository_state(id,payload) VALUES(1,?)', [
        JSON.stringify(await firstState()),
      ]);
    }
    hasRow = true;
    return database;
  };

  const currentRow = async (database: SqliteDatabase): Promise<StoredRow> => {
    const version = (await database.all('PRAGMA data_version'))[0]?.data_version;
    if (lastRow?.version !== version || !lastRow) {
      const text = await payload(database);
      if (typeof text !== 'string') throw new Error('Local migration has not completed.');
      lastRow = { version, document: JSON.parse(text) };
    }
    return lastRow;
  };

  const stateOf = (row: StoredRow): LocalState => {
    row.state ??= readDocument(row.document, checked);
    return row.state;
  };

  return {
    read: () => queue.run(async () => lazyCopy(stateOf(await currentRow(await openWithRow())))),

    update: (change) =>
      queue.run(async () => {
        const database = await openWithRow();
        let written: StoredRow | undefined;
        const result = await inTransaction(database, async () => {
          const row = await currentRow(database);
          const next = change(stateOf(row));
          if (!sameJson(row.document, next.state)) {
            lastRow = undefined;
            await database.run('UPDATE local_repository_state SET payload=? WHERE id=1', [
              JSON.stringify(next.state),
            ]);
            written = { version: row.version, document: next.state };
          }
          return next.result;
        });
        lastRow = written ?? lastRow;
        return result;
      }),

    replace: (state) =>
      queue.run(async () => {
        const database = await open();
        lastRow = undefined;
        await database.run('INSERT OR REPLACE INTO local_repository_state(id,payload) VALUES(1,?)', [
          JSON.stringify(state),
        ]);
        hasRow = true;
      }),
  };
};
