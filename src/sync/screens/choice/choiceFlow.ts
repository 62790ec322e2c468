import type { AccountImport } from '@/data';
import type { AccountController } from '@/session';
import { createPublished } from '@/state';
import type { SyncEngine } from '../../engine/SyncEngine';
import { accountChoiceLocked } from './accountChoice';

export type ChoiceMode = AccountImport['mode'];

interface ChoiceState {
  mode: ChoiceMode | null;
  /** What was chosen is being done. */
  busy: boolean;
  /** The network is being looked at. */
  connecting: boolean;
}

export interface ChoiceDependencies {
  engine: Pick<SyncEngine, 'snapshot' | 'sync' | 'choose'>;
  account: Pick<AccountController, 'snapshot' | 'subscribe'>;
  refreshConnection(): Promise<void>;
  later(): void;
}

/** One showing of the question what becomes of the device's data. Nothing is chosen but by the user. */
export function createChoiceFlow({ engine, account, refreshConnection, later }: ChoiceDependencies) {
  const published = createPublished<ChoiceState>({ mode: null, busy: false, connecting: true });
  const state = published.snapshot;
  const set = (patch: Partial<ChoiceState>): void => published.set({ ...state(), ...patch });
  let generation = account.snapshot().generation;

  const isLocked = (): boolean => accountChoiceLocked(state().busy, engine.snapshot().status);

  const connect = async (): Promise<void> => {
    set({ connecting: true });
    await refreshConnection();
    set({ connecting: false });
  };

  const followAccount = (): void => {
    if (account.snapshot().generation === generation) return;
    generation = account.snapshot().generation;
    set({ mode: null, busy: false });
  };

  return {
    snapshot: state,
    subscribe: published.subscribe,
    connect,

    /** Follows the account until the returned function is called. */
    start(): () => void {
      void connect();
      return account.subscribe(followAccount);
    },

    select(mode: ChoiceMode): void {
      if (!isLocked()) set({ mode });
    },

    async submit(): Promise<void> {
      const { mode } = state();
      const { choice } = engine.snapshot();
      if (isLocked() || (choice && !mode)) return;
      const asked = generation;
      set({ busy: true });
      try {
        await (choice && mode ? engine.choose(mode) : engine.sync(true));
      } catch {
        // The sync's own state tells why.
      }
      if (generation === asked) set({ busy: false });
    },

    later(): void {
      if (!isLocked()) later();
    },
  };
}

export type ChoiceFlow = ReturnType<typeof createChoiceFlow>;
