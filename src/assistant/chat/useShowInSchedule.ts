import { router } from 'expo-router';
import { useSchedule } from '@/data';
import { linkedScheduleOccurrence, useCalendarNavigation } from '@/items';
import { usePreferences } from '@/preferences';

/** Leads to saved items in the schedule, unless changes already wait there to be shown. */
export function useShowInSchedule(): (items: readonly { id: string; date: string }[]) => void {
  const { zone } = usePreferences();
  const { events } = useSchedule();
  const { landing, showLanding } = useCalendarNavigation();
  const isAwaited = landing?.phase === 'hold';
  return (items) => {
    if (!isAwaited) {
      const found = items.flatMap(({ id, date }) => linkedScheduleOccurrence(events, id, date, zone) ?? []);
      if (found.length === 0) return;
      showLanding(found);
    }
    router.dismissTo('/schedule');
  };
}
