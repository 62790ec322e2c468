import type { ScheduleView } from '@/data';
import { useStore } from '@/state';
import { syncEngine } from './syncEngine';

/** Whether the schedule is there: while a device that never had the account's data waits for them, an empty one isn't. */
export function useScheduleReady({ events, ready, error }: ScheduleView): boolean {
  const isFirstSync = useStore(
    syncEngine,
    ({ status, lastSuccess, online }) =>
      online && lastSuccess === null && (status === 'syncing' || status === 'local-only'),
  );
  return ready && !(isFirstSync && error === null && events.length === 0);
}
