import { type OperationPlan, type ScheduleItem, scheduleSnapshotFingerprint } from '@/core';
import { t } from '@/i18n';
import type { SqliteDatabase } from '@/platform/sqlite';
import { createQueue } from '@/state';
import type { EventCategory } from '../records/categories';
import { type ExecutionReceipt, executeEnvelope, readExecutionReceipts } from '../records/executionReceipts';
import { readSavedSchedule } from '../records/savedSchedule';
import { staleChange } from '../records/staleChange';
import { openOnce } from '../repository/openOnce';
import { inTransaction } from '../repository/transaction';
import type { SetAsideRecord } from '../state/localState';
import { readRecoverableEvents, readRecoverableReceipts } from '../state/recoverableLists';
import { keepRows, readEventRows, upsertRow, writeEventRows } from './scheduleRows';
import { prepareScheduleTables } from './scheduleTables';
import { storedJson, storedList } from './storedJson';

const SCHEDULE_KEY = 'wrenfold:m1:schedule:v1';
const CATEGORIES_KEY = 'wrenfold:categories:v1';

const EVENTS_READY = 'events_initialized_v2';
const CATEGORIES_READY = 'categories_initialized_v2';
const SNAPSHOT = 'execution_schedule_v6';
const PENDING = 'notifications_pending_v6';

/** What older versions of the app had stored, apart from the days. */
export interface OlderData {
  events: ScheduleItem[];
  initialized: boolean;
  receipts: ExecutionReceipt[];
  /** The items and receipts that can't be read. */
  unreadable: SetAsideRecord[];
  notificationsPending: boolean;
  /** As they were stored, unchecked. */
  categories: unknown;
  categoriesInitialized: boolean;
}

export interface OlderPlanResult {
  events: ScheduleItem[];
  receipt: ExecutionReceipt;
  replayed: boolean;
}

/** The storage of older versions: tables of the database, and before them keys of the device's key-value store. */
export const createOlderSchedule = (
  openDatabase: () => Promise<SqliteDatabase>,
  deviceItem: (key: string) => Promise<string | null>,
) => {
  const writes = createQueue();
  const open = openOnce(openDatabase, prepareScheduleTables);

  const write = <R>(work: (database: SqliteDatabase) => Promise<R>): Promise<R> =>
    writes.run(async () => {
      const database = await open();
      return inTransaction(database, () => work(database));
    });

  const metadata = async (database: SqliteDatabase, key: string): Promise<string | undefined> => {
    const [row] = await database.all('SELECT value FROM app_metadata WHERE key=?', [key]);
    return row && String(row.value);
  };

  const setMetadata = (database: SqliteDatabase, key: string, value: string): Promise<void> =>
    upsertRow(database, 'app_metadata', 'key', { key, value });

  const storedPayload = async (database: SqliteDatabase): Promise<string | undefined> => {
    const [row] = await database.all('SELECT payload FROM schedule_state WHERE id=1');
    return row && String(row.payload);
  };

  const hasEvents = async (database: SqliteDatabase): Promise<boolean> =>
    (await database.all('SELECT id FROM events LIMIT 1')).length > 0;

  const storeSchedule = async (database: SqliteDatabase, events: readonly ScheduleItem[]): Promise<void> => {
    await writeEventRows(database, events);
    await setMetadata(database, EVENTS_READY, '1');
    await setMetadata(database, SNAPSHOT, JSON.stringify(events));
    await setMetadata(database, PENDING, '1');
  };

  const storedReceipts = async (database: SqliteDatabase): Promise<unknown[]> => {
    const rows = await database.all('SELECT receipt FROM assistant_executions');
    return rows.map(({ receipt }) => storedJson(receipt));
  };

  const areTablesFilled = async (database: SqliteDatabase): Promise<boolean> =>
    (await metadata(database, EVENTS_READY)) !== undefined || (await hasEvents(database));

  /** The text from which the tables are filled. */
  const seedText = async (database: SqliteDatabase): Promise<string | undefined> =>
    (await storedPayload(database)) ?? ((await deviceItem(SCHEDULE_KEY)) || undefined);

  const saveScheduleToDatabase = async (
    events: readonly ScheduleItem[],
    previous?: readonly ScheduleItem[],
  ): Promise<void> => {
    const next = readSavedSchedule(JSON.stringify(events));
    await write(async (database) => {
      const snapshot = previous && (await metadata(database, SNAPSHOT));
      if (
        previous &&
        snapshot !== undefined &&
        scheduleSnapshotFingerprint(JSON.parse(snapshot)) !== scheduleSnapshotFingerprint(previous)
      ) {
        throw staleChange(t('data.schedule.changed'));
      }
      await storeSchedule(database, next);
    });
  };

  const loadScheduleFromDatabase = async (fallback: () => ScheduleItem[]): Promise<ScheduleItem[]> => {
    const database = await open();
    if (!(await areTablesFilled(database))) {
      const seed = await seedText(database);
      await saveScheduleToDatabase(seed === undefined ? fallback() : readSavedSchedule(seed));
    }
    const text = JSON.stringify(await readEventRows(database));
    const events = readSavedSchedule(text);
    const snapshot = await metadata(database, SNAPSHOT);
    const isCurrent =
      snapshot !== undefined &&
      JSON.stringify(events) === text &&
      scheduleSnapshotFingerprint(readSavedSchedule(snapshot)) === scheduleSnapshotFingerprint(events);
    if (!isCurrent) await saveScheduleToDatabase(events);
    return events;
  };

  /** The items that can be read. The others are set aside: they must not keep the app from ever starting. */
  const loadRecoverableSchedule = async (unreadable: SetAsideRecord[]): Promise<ScheduleItem[]> => {
    try {
      return await loadScheduleFromDatabase(() => []);
    } catch {
      const database = await open();
      const stored = (await areTablesFilled(database))
        ? await readEventRows(database)
        : storedList(storedJson(await seedText(database)));
      return readRecoverableEvents(stored, unreadable);
    }
  };

  const loadCategoriesFromDatabase = async (key: string, fallback: () => unknown): Promise<unknown> => {
    const database = await open();
    if ((await metadata(database, CATEGORIES_READY)) !== undefined) {
      return database.all(
        'SELECT id, name, color_id AS colorId, color_mode AS colorMode FROM event_categories ORDER BY sort_order',
      );
    }
    const stored = await deviceItem(key);
    return stored ? storedJson(stored) : fallback();
  };

  return {
    loadScheduleFromDatabase,
    saveScheduleToDatabase,
    loadCategoriesFromDatabase,

    /** Reads everything that the app's first state is made of. */
    async readLegacyForSync(): Promise<OlderData> {
      const database = await open();
      const initialized =
        (await metadata(database, EVENTS_READY)) !== undefined ||
        (await hasEvents(database)) ||
        (await storedPayload(database)) !== undefined ||
        (await deviceItem(SCHEDULE_KEY)) !== null;
      const unreadable: SetAsideRecord[] = [];
      const events = initialized ? await loadRecoverableSchedule(unreadable) : [];
      return {
        events,
        initialized,
        receipts: readRecoverableReceipts(await storedReceipts(database), unreadable),
        unreadable,
        notificationsPending: (await metadata(database, PENDING)) !== '0',
        categories: await loadCategoriesFromDatabase(CATEGORIES_KEY, () => []),
        categoriesInitialized:
          (await metadata(database, CATEGORIES_READY)) !== undefined ||
          (await deviceItem(CATEGORIES_KEY)) !== null,
      };
    },

    executeSchedulePlan: (plan: OperationPlan): Promise<OlderPlanResult> =>
      write(async (database) => {
        const snapshot = await metadata(database, SNAPSHOT);
        if (snapshot === undefined) throw new Error(t('data.schedule.loadBeforePlan'));
        const { state, receipt, replayed } = executeEnvelope(
          {
            events: readSavedSchedule(snapshot),
            receipts: readExecutionReceipts(await storedReceipts(database)),
          },
          plan,
        );
        if (!replayed) {
          await storeSchedule(database, state.events);
          await database.run('INSERT INTO assistant_executions(id,receipt) VALUES(?,?)', [
            receipt.executionId,
            JSON.stringify(receipt),
          ]);
        }
        return { events: state.events, receipt, replayed };
      }),

    markNotificationsReconciled: (events: readonly ScheduleItem[]): Promise<void> =>
      write(async (database) => {
        const snapshot = await metadata(database, SNAPSHOT);
        if (
          snapshot !== undefined &&
          scheduleSnapshotFingerprint(JSON.parse(snapshot)) === scheduleSnapshotFingerprint(events)
        ) {
          await setMetadata(database, PENDING, '0');
        }
      }),

    saveCategoriesToDatabase: (categories: readonly EventCategory[]): Promise<void> =>
      write(async (database) => {
        for (const [position, { id, name, colorId, colorMode }] of categories.entries()) {
          const row = { id, name, color_id: colorId, color_mode: colorMode, sort_order: position };
          await upsertRow(database, 'event_categories', 'id', row);
        }
        await keepRows(
          database,
          'event_categories',
          categories.map(({ id }) => id),
        );
        await setMetadata(database, CATEGORIES_READY, '1');
      }),
  };
};

export type OlderSchedule = ReturnType<typeof createOlderSchedule>;
