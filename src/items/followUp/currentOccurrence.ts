import { type Occurrence, occurrenceByKey, type ScheduleItem } from '@/core';

/**
 * A shown occurrence as the schedule has it now; null when it is gone. What happens only once is found
 * wherever it was moved.
 */
export function currentOccurrence(
  schedule: readonly ScheduleItem[],
  { id, occurrenceKey }: Pick<Occurrence, 'id' | 'occurrenceKey'>,
  zone: string,
): Occurrence | null {
  const item = schedule.find((each) => each.id === id);
  if (!item) return null;
  const source = schedule.find((each) => each.id === item.linkedEventId) ?? item;
  const key = source.repeat.frequency === 'none' ? item.date : occurrenceKey;
  return occurrenceByKey(schedule, id, key, zone) ?? null;
}
