import { type DayOrder, dayOrders } from '@/core';
import { createPublished, createQueue } from '@/state';
import type { DaysFilter } from './listFor';

const KEY = 'wrenfold:days-list:v1';

export interface DaysListPreference {
  filter: DaysFilter;
  sort: DayOrder;
}

export const daysFilters: readonly DaysFilter[] = ['all', 'to', 'since'];

interface KeyValue {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
}

/** The parts of a stored setting that can be used. */
function readPreference(stored: string): Partial<DaysListPreference> {
  const { filter: storedFilter, sort: storedSort } = Object(JSON.parse(stored));
  const filter = daysFilters.find((value) => value === storedFilter);
  const sort = dayOrders.find((value) => value === storedSort);
  return { ...(filter && { filter }), ...(sort && { sort }) };
}

/** How the list is filtered and sorted: remembered on the device, and at once what the user chooses. */
export function createListPreference({ getItem, setItem }: KeyValue, onFailure: () => void) {
  const state = createPublished<DaysListPreference>({ filter: 'all', sort: 'nearest' });
  const writes = createQueue();
  let chosen = false;

  return {
    snapshot: state.snapshot,
    subscribe: state.subscribe,
    drained: writes.settled,

    async load(): Promise<void> {
      try {
        const stored = await getItem(KEY);
        if (stored !== null && !chosen) state.set({ ...state.snapshot(), ...readPreference(stored) });
      } catch {
        // The list does as well without a setting that can't be read.
      }
    },

    choose(change: Partial<DaysListPreference>): void {
      chosen = true;
      const preference = { ...state.snapshot(), ...change };
      state.set(preference);
      writes
        .run(() => setItem(KEY, JSON.stringify({ filter: preference.filter, sort: preference.sort })))
        .catch(onFailure);
    },

    /** Shows days that the filter hides, without a change of what is remembered. */
    showAll(): void {
      state.set({ ...state.snapshot(), filter: 'all' });
    },
  };
}
