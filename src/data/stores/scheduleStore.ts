import type { OperationPlan, ScheduleItem } from '@/core';
import { t } from '@/i18n';
import { createPublished, createQueue } from '@/state';
import { shareUnchanged } from '../json/copies';
import { sameJson } from '../json/sameJson';
import type { ExecutionReceipt } from '../records/executionReceipts';
import { savedSchedule } from '../records/savedSchedule';
import { isStaleChange } from '../records/staleChange';
import type { LocalRepository } from '../repository/repository';

export type ScheduleUpdate = (events: ScheduleItem[]) => ScheduleItem[];

export interface ScheduleView {
  events: ScheduleItem[];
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
export const createScheduleStore = (repository: LocalRepository, zone: string) => {
  const writes = createQueue();
  let run: symbol | null = null;
  /** The newest list: the screens may still be drawing the one before it. */
  let latest: ScheduleItem[] = [];

  const publish = (change: Partial<ScheduleView>): void => {
    if (run) view.set({ ...view.snapshot(), ...change });
  };

  const show = (events: ScheduleItem[]): void => {
    if (!run) return;
    latest = events;
    publish({ events });
  };

  /** The stored list with a zone for every item, which is saved when it had to be made. */
  const loadEvents = async (attempts = LOAD_ATTEMPTS): Promise<ScheduleItem[]> => {
    const stored = await repository.loadSchedule(() => []);
    const events = savedSchedule(stored).map((item) => ({ ...item, timeZone: item.timeZone ?? zone }));
    if (sameJson(events, stored)) return stored;
    try {
      await repository.saveSchedule(events, stored);
      return events;
    } catch (error) {
      // A pending import, the cloud's rules or a full disk may refuse it. The zones can wait, the schedule can't.
      if (!isStaleChange(error)) return stored;
      if (attempts === 1) throw error;
      return loadEvents(attempts - 1);
    }
  };

  const load = async (): Promise<void> => {
    const thisRun = run;
    try {
      const events = await loadEvents();
      if (run === thisRun) show(events);
    } catch {
      if (run === thisRun) publish({ error: t('data.schedule.loadFailed') });
    }
    if (run === thisRun) publish({ ready: true });
  };

  const refresh = async (): Promise<void> => {
    try {
      const { events } = await repository.read();
      const next = shareUnchanged(latest, events);
      if (next !== latest) show(next);
    } catch {
      publish({ error: t('data.schedule.loadFailed') });
    }
  };

  const setEvents: ScheduleView['setEvents'] = async (update) => {
    const { ready, error } = view.snapshot();
    if (error !== null) throw new Error(error);
    if (!ready) throw new Error(t('data.schedule.loading'));
    savedSchedule(update(latest));
    await writes.run(async () => {
      const events = savedSchedule(update(latest));
      await repository.saveSchedule(events, latest);
      show(events);
    });
  };

  const executePlan: ScheduleView['executePlan'] = async (plan) => {
    const { ready, error } = view.snapshot();
    if (error !== null || !ready) throw new Error(t('data.schedule.loadBeforePlan'));
    return writes.run(async () => {
      try {
        const { events, receipt, replayed } = await repository.executePlan(plan);
        show(events);
        return { ...receipt, replayed };
      } catch (failure) {
        if (!isStaleChange(failure)) throw failure;
        const latestEvents = await repository.loadSchedule(() => latest);
        show(latestEvents);
        throw Object.assign(failure, { latestEvents });
      }
    });
  };

  const view = createPublished<ScheduleView>({
    events: latest,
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
    /** Ends when every write queued so far has settled. */
    drained: writes.settled,
    /** Loads the schedule and follows the stored one until the returned function is called. */
    start(): () => void {
      run = Symbol('run');
      const unsubscribe = repository.subscribe(() => void refresh());
      void load();
      return () => {
        run = null;
        unsubscribe();
      };
    },
  };
};
