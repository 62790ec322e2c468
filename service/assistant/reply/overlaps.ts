import {
  displayOccurrencesForDate,
  occupiedInterval,
  type ScheduleItem,
  wallTimeToInstant,
  zonedClock,
} from '@/core';
import type { B2Conflict } from '@/data/schemas';
import { occurrenceCard } from './cards';
import type { Situation } from './situation';

type Place = Pick<
  ScheduleItem,
  'date' | 'startMinute' | 'duration' | 'allDay' | 'itemType' | 'timeZone' | 'repeat'
>;

const MOST_SHOWN = 5;

/** The events that something would overlap on the day on which it begins, but for the item itself. */
export function overlapsOf(place: Place, itemId: string, { schedule, zone }: Situation): B2Conflict[] {
  if (place.allDay || place.itemType !== 'event') return [];
  const start = wallTimeToInstant(place.date, place.startMinute, place.timeZone || zone);
  const { date } = zonedClock(start, zone);
  const own = occupiedInterval(place, place.date, date, zone);
  if (!own) return [];
  return displayOccurrencesForDate(schedule.events, date, zone)
    .filter(({ id }) => id !== itemId)
    .flatMap((occurrence) => {
      const other = occupiedInterval(occurrence, occurrence.actualDate, date, zone);
      if (!other || other.to <= own.from || own.to <= other.from) return [];
      const [card] = occurrenceCard(occurrence, schedule, zone);
      return [
        {
          title: occurrence.title,
          ...(card && { card }),
          date,
          start: Math.max(own.start, other.start),
          end: Math.min(own.end, other.end),
        },
      ];
    })
    .slice(0, MOST_SHOWN);
}
