/*
 * Publishes the stored days together with the two commands that screens may use on them. Both
 * commands go through one queue, so a reload and a change never overlap. A change writes to the
 * repository and shows nothing itself; the new list comes back through the subscription made in
 * `start`. Until `start` is called, and after its stop function, nothing is published.
 */
import type { DayChange, MatterDay } from '@/core';
import { t } from '@/i18n';
import { createPublished, createQueue, type Store } from '@/state';
import { commitDayWithPhotoCleanup } from '../photos/commitDayWithPhotoCleanup';
import type { LocalRepository } from '../repository/repository';
import { loadFailure } from './loadFailure';

export interface DaysView {
  days: readonly MatterDay[];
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
export const createDaysStore = (
  repository: LocalRepository,
  discardPhoto: (uri: string) => unknown,
): Store<DaysView> => {
  const queue = createQueue();
  let running = false;

  // Asked about a photo that a change has let go of: media records and the files of a pending
  // import both count as known to sync.
  const deleteUnknownPhoto = async (uri: string): Promise<void> => {
    const { media, import: pending } = await repository.read();
    // Sync removes the photos that it knows by itself.
    if (![...media, ...(pending?.files ?? [])].some((record) => record.uri === uri)) await discardPhoto(uri);
  };

  const reload = (): Promise<void> =>
    queue.run(async () => {
      try {
        show({ days: await repository.loadDays(), ready: true, error: null });
      } catch (failure) {
        const error = loadFailure(failure, 'data.days.loadFailed');
        // Keeps the last days on show, so a failed reload doesn't empty the screen.
        show({ days: view.snapshot().days, ready: true, error });
      }
    });

  const viewOf = ({ days, ready, error }: DaysState): DaysView => ({
    days,
    ready,
    error,
    reload,
    change: (change) =>
      queue.run(async () => {
        // `ready` and `error` are those of the view this function came with, so a caller needs the
        // latest view after a reload.
        if (!ready || error !== null) throw new Error(error ?? t('data.days.loading'));
        await commitDayWithPhotoCleanup(change, repository.commitDay, deleteUnknownPhoto);
      }),
  });

  const view = createPublished(viewOf({ days: [], ready: false, error: null }));

  const show = (next: DaysState): void => {
    const { days, ready, error } = view.snapshot();
    // Days are compared by identity; a change to other data keeps the array and so causes no new
    // view.
    const isShown = next.days === days && next.ready === ready && next.error === error;
    if (running && !isShown) view.set(viewOf(next));
  };

  return {
    snapshot: view.snapshot,
    subscribe: view.subscribe,
    drained: queue.settled,
    start() {
      running = true;
      // Subscribed before the first read, so that a change made during it isn't missed.
      const unsubscribe = repository.subscribe(({ after }) => {
        show({ days: after.days, ready: true, error: null });
      });
      void reload();
      return () => {
        // A read that ends after this is dropped by `show`.
        running = false;
        unsubscribe();
      };
    },
  };
};
