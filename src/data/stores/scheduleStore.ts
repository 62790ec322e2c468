import type { OperationPlan, ScheduleItem } from '@/core';
import { t } from '@/i18n';
import { createPublished, createQueue, type Store } from '@/state';
import type { ExecutionReceipt } from '../records/executionReceipts';
import { savedSchedule } from '../records/savedSchedule';
import { isStaleChange } from '../records/staleChange';
import type { LocalRepository } from '../repository/repository';
import { loadFailure } from './loadFailure';

export type ScheduleUpdate = (events: readonly ScheduleItem[]) => readonly ScheduleItem[];

export interface ScheduleView {
  events: readonly ScheduleItem[];
  /** False until the first load has ended, with or without success. */
  ready: boolean;
  /** Why the schedule could not be read; from then on nothing is written. */
  error: string | null;
  /** Saves what `update` makes of the list. It runs twice, so it must depend on nothing but the list. */
  setEvents(update: ScheduleUpdate): Promise<void>;
  /** Applies a reviewed plan once. A failure because of other changes carries `latestEvents`. */
  executePlan(plan: OperationPlan): Promise<ExecutionReceipt & { replayed: boolean }>;
  resetToDemo(): Promise<never>;
}

const LOAD_ATTEMPTS = 3;

/** The schedule as the screens see and change it. `zone` is given to items that have none. */
export const createScheduleStore = (repository: LocalRepository, zone: string): Store<ScheduleView> => {
  const writes = createQueue();
  let run: symbol | null = null;

  const publish = (change: Partial<ScheduleView>): void => {
    if (run) view.set({ ...view.snapshot(), ...change });
  };

  const show = (events: readonly ScheduleItem[]): void => {
    if (events !== view.snapshot().events) publish({ events });
  };

  /** The stored list, after saving it with a zone for every item that has none. */
  const loadEvents = async (attempts = LOAD_ATTEMPTS): Promise<readonly ScheduleItem[]> => {
    const stored = await repository.loadSchedule(() => []);
    const hasZone = ({ timeZone }: ScheduleItem): boolean => typeof timeZone === 'string';
    if (stored.every(hasZone)) return stored;
    try {
      await repository.saveSchedule(
        stored.map((item) => (hasZone(item) ? item : { ...item, timeZone: zone })),
        stored,
      );
    } catch (error) {
      // A pending import, the cloud's rules or a full disk may refuse it. The zones can wait, the schedule can't.
      if (!isStaleChange(error)) return stored;
      if (attempts <= 1) throw error;
    }
    return loadEvents(attempts - 1);
  };

  const load = async (): Promise<void> => {
    const thisRun = run;
    try {
      const events = await loadEvents();
      if (run === thisRun) publish({ events, ready: true });
    } catch (failure) {
      const error = loadFailure(failure, 'data.schedule.loadFailed');
      if (run === thisRun) publish({ ready: true, error });
    }
  };

  const setEvents: ScheduleView['setEvents'] = async (update) => {
    const { ready, error } = view.snapshot();
    if (error !== null) throw new Error(error);
    if (!ready) throw new Error(t('data.schedule.loading'));
    savedSchedule(update(view.snapshot().events));
    await writes.run(() => repository.updateSchedule(update));
  };

  const executePlan: ScheduleView['executePlan'] = async (plan) => {
    const { ready, error } = view.snapshot();
    if (error !== null || !ready) throw new Error(t('data.schedule.loadBeforePlan'));
    return writes.run(async () => {
      try {
        const { receipt, replayed } = await repository.executePlan(plan);
        return { ...receipt, replayed };
      } catch (failure) {
        if (!isStaleChange(failure)) throw failure;
        const latestEvents = await repository.loadSchedule(() => []);
        show(latestEvents);
        throw Object.assign(failure, { latestEvents });
      }
    });
  };

  const view = createPublished<ScheduleView>({
    events: [],
    ready: false,
    error: null,
    setEvents,
    executePlan,
    resetToDemo: async () => {
      throw new Error('Schedule reset is unavailable.');
    },
  });

  return {
    snapshot: view.snapshot,
    subscribe: view.subscribe,
    drained: writes.settled,
    start() {
      run = Symbol('run');
      const unsubscribe = repository.subscribe(({ after }) => show(after.events));
      void load();
      return () => {
        run = null;
        unsubscribe();
      };
    },
  };
};
