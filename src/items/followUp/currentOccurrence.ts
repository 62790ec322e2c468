import type { Occurrence, ScheduleItem } from '@/core';
import { linkedScheduleOccurrence, scheduleReferenceOccurrence } from '../navigation/occurrenceLookup';

/**
 * A shown occurrence as the schedule has it now; null when it is gone. What happens only once is found
 * wherever it was moved.
 */
export function currentOccurrence(
  schedule: readonly ScheduleItem[],
  { id, occurrenceKey, occurrenceDate }: Pick<Occurrence, 'id' | 'occurrenceKey' | 'occurrenceDate'>,
  zone: string,
): Occurrence | null {
  const item = schedule.find((each) => each.id === id);
  if (!item) return null;
  const source = schedule.find((each) => each.id === item.linkedEventId) ?? item;
  return source.repeat.frequency === 'none'
    ? linkedScheduleOccurrence(schedule, id, item.date, zone, false)
    : scheduleReferenceOccurrence(schedule, id, occurrenceKey || occurrenceDate, zone);
}
