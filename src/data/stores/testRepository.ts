import { openDatabaseFile } from '@/platform/sqlite.node';
import { copyJson } from '../json/copies';
import { createLocalRepository, type LocalRepository } from '../repository/repository';
import { createSqliteStateStore } from '../repository/sqliteStateStore';
import type { LocalState } from '../state/localState';
import { countedIds, stateWith } from '../testStates';

/** A repository of its own for a test, in memory. `fail` makes its reads fail until it is called with false. */
export const testRepository = (values: Partial<LocalState> = {}) => {
  const database = openDatabaseFile(':memory:');
  let failing = false;
  const store = createSqliteStateStore(
    async () => database,
    async () => copyJson(stateWith(values)),
  );
  const read: typeof store.read = () => (failing ? Promise.reject(new Error('unreadable')) : store.read());
  const repository: LocalRepository = createLocalRepository({ ...store, read }, countedIds());
  return {
    repository,
    fail: (next: boolean): void => {
      failing = next;
    },
  };
};

/** Waits until a store shows what the test expects. */
export const shows = async <T>(
  store: { snapshot(): T; subscribe(listener: () => void): () => void },
  expected: (view: T) => boolean,
): Promise<T> => {
  while (!expected(store.snapshot())) {
    await new Promise<void>((resolve) => {
      const unsubscribe = store.subscribe(() => {
        unsubscribe();
        resolve();
      });
    });
  }
  return store.snapshot();
};
