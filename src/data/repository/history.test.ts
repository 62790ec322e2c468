import { expect, it } from 'vitest';
import { type Random, randomFrom } from '@/core/rules/testRules';
import { day, event, reminder } from '@/core/testItems';
import type { SyncEntity } from '@/data/schemas';
import { openDatabaseFile } from '@/platform/sqlite.node';
import { entityKey, type LocalState, newLocalState } from '../state/localState';
import { readLocalState } from '../state/readLocalState';
import { localEntities } from '../state/syncEntities';
import { countedIds } from '../testStates';
import { createLocalRepository, type LocalRepository } from './repository';
import { createSqliteStateStore } from './sqliteStateStore';

const replace = <T extends { id: string }>(list: T[], record: T): T[] => [
  ...list.filter(({ id }) => id !== record.id),
  record,
];

/** What reading adds to an item that lacks it. */
const read = { colorId: null, revision: 0 };

/** One change as a screen might make it; some leave links behind that the repository must mend. */
const randomChange = ({ below, pick }: Random) => {
  const eventId = `event-${below(4)}`;
  const title = `第${below(1000)}次`;
  const category = { id: `category-${below(3)}`, name: title, colorId: 'teal', colorMode: 'fixed' } as const;
  return pick<(state: LocalState) => void>(
    (state) => {
      state.events = replace(state.events, event({ ...read, id: eventId, title }));
    },
    (state) => {
      if (!state.events.some(({ id }) => id === eventId)) return;
      const linked = reminder({ ...read, id: `reminder-${below(4)}`, title, linkedEventId: eventId });
      state.events = replace(state.events, linked);
    },
    (state) => {
      state.events = state.events.filter(({ id }) => id !== eventId);
    },
    (state) => {
      const photoUri = pick(null, `file:///${below(3)}.jpg`);
      state.days = replace(
        state.days,
        day({ id: `day-${below(3)}`, title, linkedEventId: eventId, photoUri }),
      );
    },
    (state) => {
      state.categories = replace(state.categories, category);
    },
    (state) => {
      state.notificationsPending = below(2) === 0;
    },
  );
};

it.each([1, 2, 3, 4, 5])(
  'any row of changes can be made again from what was queued for the cloud (%i)',
  async (seed) => {
    const random = randomFrom(seed);
    const database = openDatabaseFile(':memory:');
    const createId = countedIds();
    const start = (build: string): LocalRepository =>
      createLocalRepository(
        createSqliteStateStore(
          async () => database,
          async () => newLocalState(() => 'device'),
          { build },
        ),
        createId,
      );
    for (let launch = 0; launch < 3; launch++) {
      const repository = start('first');
      await Promise.all(Array.from({ length: 20 }, () => repository.transact(randomChange(random))));
    }

    const state = await start('first').read();
    expect(await start('second').read()).toEqual(state);
    const cloud = new Map<string, SyncEntity>();
    const lastOperation = new Map<string, string>();
    const operations = state.outbox.flatMap((batch) => batch.operations);
    for (const { kind, entityId, entity, operationId, predecessorId } of operations) {
      const key = entityKey(kind, entityId);
      expect(predecessorId).toBe(lastOperation.get(key) ?? null);
      lastOperation.set(key, operationId);
      if (entity) cloud.set(key, entity);
      else cloud.delete(key);
    }
    expect(new Set(cloud.values())).toEqual(new Set(localEntities(state)));
    expect(operations.map(({ deviceSequence }) => deviceSequence)).toEqual(
      operations.map((_, index) => index + 1),
    );

    const [row] = await database.all('SELECT payload FROM local_repository_state');
    expect(row?.payload).toBe(JSON.stringify({ ...state, readBy: `first:${state.revision}` }));
    expect(readLocalState(JSON.stringify(state))).toEqual(state);
  },
);
