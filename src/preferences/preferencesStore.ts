import { t } from '@/i18n';
import { createPublished, createQueue, type Store } from '@/state';
import { defaultPreferences, type Preferences, readPreferences } from './preferences';

const KEY = 'wrenfold:preferences:v1';

interface KeyValue {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
}

export interface PreferencesState {
  preferences: Preferences;
  /** Whether the first load has ended, with or without success. */
  ready: boolean;
  error: string | null;
}

export interface PreferencesStore extends Store<PreferencesState> {
  /** Shows a change at once and saves it afterwards. */
  setPreferences(patch: Partial<Preferences>): void;
  /** Shows a change only once it is stored. */
  savePreferences(patch: Partial<Preferences>): Promise<void>;
}

/** Loads the preferences once and writes changes in order; a record that can't be read is never overwritten. */
export function createPreferencesStore({ getItem, setItem }: KeyValue): PreferencesStore {
  const state = createPublished<PreferencesState>({
    preferences: defaultPreferences,
    ready: false,
    error: null,
  });
  const queue = createQueue();
  let locked = false;
  let calls = 0;
  /** The last call that showed each field's value at once. */
  const shownBy = new Map<string, number>();

  const publish = (change: Partial<PreferencesState>) => state.set({ ...state.snapshot(), ...change });

  /** Writes the whole record; what later calls already show stays shown. */
  const write = async (patch: Partial<Preferences>, call: number): Promise<void> => {
    try {
      await setItem(KEY, JSON.stringify({ ...state.snapshot().preferences, ...patch }));
    } catch (error) {
      publish({ error: t('data.preferences.saveFailed') });
      throw error;
    }
    const own = Object.fromEntries(
      Object.entries(patch).filter(([name]) => (shownBy.get(name) ?? 0) <= call),
    );
    publish({ preferences: { ...state.snapshot().preferences, ...own }, error: null });
  };

  const load = async (): Promise<void> => {
    try {
      const stored = await getItem(KEY);
      publish({ ready: true, ...(stored && { preferences: readPreferences(stored) }) });
    } catch {
      locked = true;
      publish({ ready: true, error: t('data.preferences.loadFailed') });
    }
  };

  return {
    snapshot: state.snapshot,
    subscribe: state.subscribe,
    drained: queue.settled,

    start() {
      void queue.run(load);
      return () => undefined;
    },

    setPreferences(patch) {
      if (locked || !state.snapshot().ready) return;
      const call = ++calls;
      for (const name of Object.keys(patch)) shownBy.set(name, call);
      publish({ preferences: { ...state.snapshot().preferences, ...patch } });
      queue.run(() => write(patch, call)).catch(() => undefined); // the state's `error` tells of it
    },

    async savePreferences(patch) {
      if (locked || !state.snapshot().ready) throw new Error(t('data.preferences.reloadFirst'));
      const call = ++calls;
      await queue.run(() => write(patch, call));
    },
  };
}
