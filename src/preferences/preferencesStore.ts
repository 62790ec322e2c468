import { t } from '@/i18n';
import { createPublished, createQueue } from '@/state';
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

/** Loads the preferences once and writes changes in order; a record that can't be read is never overwritten. */
export function createPreferencesStore({ getItem, setItem }: KeyValue) {
  const state = createPublished<PreferencesState>({
    preferences: defaultPreferences,
    ready: false,
    error: null,
  });
  const writes = createQueue();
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

  return {
    snapshot: state.snapshot,
    subscribe: state.subscribe,
    /** Ends when every write queued so far has settled. */
    drained: writes.settled,

    async load(): Promise<void> {
      try {
        const stored = await getItem(KEY);
        publish({ ready: true, ...(stored && { preferences: readPreferences(stored) }) });
      } catch {
        locked = true;
        publish({ ready: true, error: t('data.preferences.loadFailed') });
      }
    },

    /** Shows a change at once and saves it afterwards. */
    setPreferences(patch: Partial<Preferences>): void {
      if (locked || !state.snapshot().ready) return;
      const call = ++calls;
      for (const name of Object.keys(patch)) shownBy.set(name, call);
      publish({ preferences: { ...state.snapshot().preferences, ...patch } });
      writes.run(() => write(patch, call)).catch(() => undefined); // the state's `error` tells of it
    },

    /** Shows a change only once it is stored. */
    async savePreferences(patch: Partial<Preferences>): Promise<void> {
      if (locked || !state.snapshot().ready) throw new Error(t('data.preferences.reloadFirst'));
      const call = ++calls;
      await writes.run(() => write(patch, call));
    },
  };
}

export type PreferencesStore = ReturnType<typeof createPreferencesStore>;
