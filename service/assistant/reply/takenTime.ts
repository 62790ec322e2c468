import { displayOccurrencesForDate, type Occurrence } from '@/core';
import type { B2MinuteRange } from '@/data/schemas';
import type { Situation } from './situation';

/** The minutes that an occurrence takes of the day that shows it; none if it leaves the day free. */
export function takenBy(occurrence: Occurrence): B2MinuteRange | undefined {
  const { itemType, allDay, displayStartMinute: start, displayDuration } = occurrence;
  if (itemType !== 'event' || allDay || displayDuration <= 0) return undefined;
  return { start, end: start + displayDuration };
}

/** What takes time of a day. */
export const takenOn = (
  date: string,
  { schedule, zone }: Situation,
): { occurrence: Occurrence; taken: B2MinuteRange }[] =>
  displayOccurrencesForDate(schedule.events, date, zone).flatMap((occurrence) => {
    const taken = takenBy(occurrence);
    return taken ? [{ occurrence, taken }] : [];
  });
