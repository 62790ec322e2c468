import type { DayChange, MatterDay } from '@/core';
import { t } from '@/i18n';
import { createPublished, createQueue } from '@/state';
import { shareUnchanged } from '../json/copies';
import { commitDayWithPhotoCleanup } from '../photos/commitDayWithPhotoCleanup';
import type { LocalRepository } from '../repository/repository';

export interface DaysView {
  days: MatterDay[];
  /** False until the first read has ended, with or without success. */
  ready: boolean;
  /** Why the last read failed; the next successful one clears it. */
  error: string | null;
  change(change: DayChange): Promise<void>;
  /** Reads the days again; never fails. */
  reload(): Promise<void>;
}

type DaysState = Pick<DaysView, 'days' | 'ready' | 'error'>;

/** The count days as the screens see and change them. */
export const createDaysStore = (repository: LocalRepository, discardPhoto: (uri: string) => void) => {
  const queue = createQueue();
  let running = false;

  const deleteUnknownPhoto = async (uri: string): Promise<void> => {
    const { media, import: pending } = await repository.read();
    // Sync removes the photos that it knows by itself.
    if (![...media, ...(pending?.files ?? [])].some((record) => record.uri === uri)) discardPhoto(uri);
  };

  const reload = (): Promise<void> =>
    queue.run(async () => {
      try {
        publish({ days: await repository.loadDays(), error: null, ready: true });
      } catch {
        publish({ error: t('data.days.loadFailed'), ready: true });
      }
    });

  const viewOf = (state: DaysState): DaysView => ({
    ...state,
    reload,
    change: (change) =>
      queue.run(async () => {
        if (!state.ready || state.error !== null) throw new Error(state.error ?? t('data.days.loading'));
        publish({ days: await commitDayWithPhotoCleanup(change, repository.commitDay, deleteUnknownPhoto) });
      }),
  });

  let current: DaysState = { days: [], ready: false, error: null };
  const view = createPublished(viewOf(current));

  const publish = (change: Partial<DaysState>): void => {
    const next = shareUnchanged(current, { ...current, ...change });
    if (!running || next === current) return;
    current = next;
    view.set(viewOf(current));
  };

  return {
    snapshot: view.snapshot,
    subscribe: view.subscribe,
    reload,
    /** Ends when every read and change queued so far has settled. */
    drained: queue.settled,
    /** Reads the days and follows the stored ones until the returned function is called. */
    start(): () => void {
      running = true;
      const unsubscribe = repository.subscribe(() => void reload());
      void reload();
      return () => {
        running = false;
        unsubscribe();
      };
    },
  };
};
