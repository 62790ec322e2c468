import { randomUUID } from 'node:crypto';
import type { MatterDay } from '@/core/types';
import { createLocalRepository } from '@/data/repository/repository';
import { createSqliteStateStore } from '@/data/repository/sqliteStateStore';
import { type LocalState, newLocalState } from '@/data/state/localState';
import { readLocalState } from '@/data/state/readLocalState';
import type { SqliteDatabase, SqliteValue } from '@/platform/sqliteDatabase';
import type { Report } from './report';
import { benchSchedule, TODAY } from './schedule';

const createdAt = `${TODAY}T02:00:00.000Z`;

const benchDay = (_: unknown, index: number): MatterDay => ({
  id: `day-${index}`,
  title: `王女士生日 ${index}`,
  targetDate: TODAY,
  count: 'to',
  repeat: 'yearly',
  note: '提前一周准备礼物。',
  pinned: false,
  linkedEventId: null,
  background: 'rose',
  photoUri: null,
  blur: 0,
  overlay: 0.4,
  createdAt,
  revision: 1,
});

/** A device after years of use: 2,000 items, 500 days and 200 applied plans. */
export const benchState = (): LocalState => {
  const events = benchSchedule();
  return {
    ...newLocalState(randomUUID),
    initialized: { events: true, categories: true },
    events,
    days: Array.from({ length: 500 }, benchDay),
    receipts: Array.from({ length: 200 }, (_, index) => ({
      executionId: `execution-${index}`,
      fingerprint: JSON.stringify(events.slice(index, index + 3)),
      planId: `plan-${index}`,
      version: 1,
      operationIds: ['change'],
      completedAt: createdAt,
    })),
  };
};

/** Keeps the one row in memory: on a phone SQLite works beside the app's own thread. */
const memoryRow = (): SqliteDatabase => {
  let payload: SqliteValue | undefined;
  return {
    exec: async () => undefined,
    async run(_, values) {
      payload = values[0];
      String(payload).charCodeAt(0); // joins the parts of the text, as handing it over does
    },
    all: async (sql) => {
      if (sql.startsWith('PRAGMA')) return [{ data_version: 1 }];
      return payload === undefined ? [] : [{ payload }];
    },
  };
};

/** The app's repository over a state, as a phone has it. */
export function benchRepository(read: () => LocalState) {
  const database = memoryRow();
  const store = createSqliteStateStore(
    async () => database,
    async () => read(),
  );
  return createLocalRepository(store, randomUUID);
}

/** The figures of the stored state, held against parsing its text. */
export function dataBench(report: Report): void {
  const text = JSON.stringify(readLocalState(JSON.stringify(benchState())));
  const yardstick = (): unknown => JSON.parse(text);
  // As in the released app: only development freezes what is shared.
  Object.assign(globalThis, { __DEV__: false });
  const repository = benchRepository(() => JSON.parse(text));
  let edits = 0;
  /** As a screen does it, through the schedule store. */
  const editOneItem = async (): Promise<void> => {
    const { events } = await repository.read();
    edits += 1;
    const changed = events[edits % events.length];
    const title = `第 ${edits} 次修改`;
    await repository.saveSchedule(
      events.map((item) => (item === changed ? { ...item, title } : item)),
      events,
    );
  };

  report({
    name: 'reading the unchanged state',
    prepare: () => repository.read(),
    run: () => repository.read(),
    limit: 0.01,
    yardstick,
  });
  report({
    name: 'a transaction that changes nothing',
    prepare: () => repository.read(),
    run: () =>
      repository.transact((state) => {
        state.notificationsPending = true;
      }, 'remote'),
    limit: 0.05,
    yardstick,
  });
  report({
    name: 'a change of one small field, until it is stored',
    prepare: () => repository.read(),
    run: () =>
      repository.transact((state) => {
        state.sequence += 1;
      }, 'remote'),
    limit: 3,
    yardstick,
  });

  let unseen = text;
  report({
    name: 'the first reading of a state, with all its checks',
    prepare: () => {
      // Items under other ids, of which nothing is known yet.
      edits += 1;
      unseen = text.replaceAll('"item-', `"item-${edits}-`);
      unseen.charCodeAt(0); // joins the parts of the text, as it comes from the disk
    },
    run: () => readLocalState(unseen),
    limit: 14,
    yardstick,
  });
  report({
    name: 'a change of one item, until it is stored',
    prepare: () => repository.read(),
    run: editOneItem,
    limit: 4,
    yardstick,
  });
  report({
    name: 'reading the schedule after a change of one item',
    prepare: editOneItem,
    run: async () => (await repository.read()).events,
    limit: 0.1,
    yardstick,
  });
}
