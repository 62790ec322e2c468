import { addDays, occurrenceNear, type ScheduleItem } from '@/core';
import type { B2Conflict } from '@/data/schemas';
import { occurrenceCard } from './cards';
import type { Situation } from './situation';
import { takenBy, takenOn } from './takenTime';

const MOST_SHOWN = 5;

/** The other events that an item would overlap on the day on which it begins. */
export function overlapsOf(item: ScheduleItem, situation: Situation): B2Conflict[] {
  const { schedule, zone } = situation;
  // In another zone it may begin on the day before its own.
  const first = occurrenceNear([item], item.id, addDays(item.date, -1), zone);
  const own = first && takenBy(first);
  if (!own) return [];
  const { displayDate: date } = first;
  return takenOn(date, situation)
    .filter(
      ({ occurrence: { id }, taken }) => id !== item.id && taken.start < own.end && own.start < taken.end,
    )
    .slice(0, MOST_SHOWN)
    .map(({ occurrence, taken }) => {
      const [card] = occurrenceCard(occurrence, schedule, zone);
      return {
        title: occurrence.title,
        ...(card && { card }),
        date,
        start: Math.max(own.start, taken.start),
        end: Math.min(own.end, taken.end),
      };
    });
}
