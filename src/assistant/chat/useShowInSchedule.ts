import { router } from 'expo-router';
import { useSchedule } from '@/data';
import { linkedScheduleOccurrence, useCalendarNavigation } from '@/items';
import { usePreferences } from '@/preferences';
import { leadsTo, type SavedItem } from './leadsTo';

/** Leads to saved items in the schedule, with their changes where those still wait there to be shown. */
export function useShowInSchedule(): (items: readonly SavedItem[]) => void {
  const { zone } = usePreferences();
  const { events } = useSchedule();
  const { landing, showLanding } = useCalendarNavigation();
  return (items) => {
    if (!leadsTo(landing, items)) {
      const found = items.flatMap(({ id, date }) => linkedScheduleOccurrence(events, id, date, zone) ?? []);
      if (found.length === 0) return;
      showLanding(found);
    }
    router.dismissTo('/schedule');
  };
}
