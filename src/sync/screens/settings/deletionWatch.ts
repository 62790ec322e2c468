import {
  type AccountController,
  type AccountService,
  type DeletionRecord,
  type deletionRecords,
  visibleDeletion,
} from '@/session';
import { createPublished, createQueue, type Store } from '@/state';

const CHECK_MS = 30_000;

interface WatchDependencies {
  account: Pick<AccountController, 'snapshot' | 'subscribe'>;
  records: Pick<typeof deletionRecords, 'savedDeletions' | 'hideOtherAccountDeletions' | 'dismissDeletion'>;
  service: Pick<AccountService, 'checkDeletion'>;
}

export interface DeletionWatch extends Store<DeletionRecord | null> {
  /** Closes the shown notice for good; false when that could not be stored. */
  dismiss(): Promise<boolean>;
}

/** Follows the last deletion of an account that this device asked for. */
export function createDeletionWatch({ account, records, service }: WatchDependencies): DeletionWatch {
  const shown = createPublished<DeletionRecord | null>(null);
  const checks = createQueue();
  let accountKey = '';

  const keyNow = (): string => {
    const { ready, generation, account: current } = account.snapshot();
    return ready ? `${generation}:${current?.user.id ?? 'guest'}` : '';
  };

  const check = async (key: string): Promise<void> => {
    const isCurrent = (): boolean => key === accountKey;
    const userId = account.snapshot().account?.user.id;
    const show = async (): Promise<DeletionRecord[]> => {
      const saved = await records.savedDeletions();
      if (isCurrent()) shown.set(visibleDeletion(saved, userId));
      return saved;
    };
    if (!isCurrent()) return;
    if (userId) await records.hideOtherAccountDeletions(userId);
    for (const { receipt, state } of await show()) {
      // One that can't be asked for now is asked for at the next check.
      if (state !== 'complete') await service.checkDeletion(receipt).catch(() => undefined);
    }
    await show();
  };

  return {
    snapshot: shown.snapshot,
    subscribe: shown.subscribe,
    drained: checks.settled,

    start() {
      let checking = false;
      const tick = async (): Promise<void> => {
        if (checking || accountKey === '') return;
        checking = true;
        const key = accountKey;
        await checks.run(() => check(key)).catch(() => undefined); // the next check tries again
        checking = false;
        if (key !== accountKey) void tick();
      };
      const follow = (): void => {
        if (keyNow() === accountKey) return;
        accountKey = keyNow();
        shown.set(null);
        void tick();
      };
      const stopFollowing = account.subscribe(follow);
      follow();
      const timer = setInterval(tick, CHECK_MS);
      return () => {
        stopFollowing();
        clearInterval(timer);
        accountKey = '';
      };
    },

    async dismiss() {
      const record = shown.snapshot();
      if (!record) return true;
      try {
        await records.dismissDeletion(record.receipt);
      } catch {
        return shown.snapshot() !== record;
      }
      if (shown.snapshot()?.receipt === record.receipt) shown.set(null);
      return true;
    },
  };
}
