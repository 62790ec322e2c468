import { dayNumber } from '../clock/dateKeys';
import type { DateKey, Occurrence, ScheduleItem } from '../types';
import { ItemDays } from './itemDays';
import { compareOccurrences } from './occurrenceOrder';
import { scheduleDays } from './scheduleDays';

/**
 * The occurrences on a date, each item read on the clock of its own zone or else of the given one. Those
 * whose start the clock skips are left out unless `keepUnresolvable` asks for them.
 *
 * The answer is kept for the list and shared by all who ask: neither may be altered afterwards. After a
 * change, hand over a new list that shares the items that stayed the same; only the others are then expanded
 * anew.
 */
export function occurrencesForDate(
  items: readonly ScheduleItem[],
  date: DateKey,
  zone?: string,
  keepUnresolvable = false,
): readonly Occurrence[] {
  const day = dayNumber(date);
  const days = scheduleDays(items);
  if (!keepUnresolvable) return days.on(day, 'own', zone || undefined);
  const shown: Occurrence[] = [];
  for (const item of days.occurrences(zone || undefined).values()) {
    new ItemDays(item).addTo(shown, day, true);
  }
  return shown.sort(compareOccurrences);
}

/** The occurrences on a date as the clock of the viewer's zone shows them; shared like those above. */
export const displayOccurrencesForDate = (
  items: readonly ScheduleItem[],
  date: DateKey,
  viewerZone: string,
): readonly Occurrence[] => scheduleDays(items).on(dayNumber(date), 'viewer', viewerZone || undefined);
