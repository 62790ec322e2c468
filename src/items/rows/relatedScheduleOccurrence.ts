import {
  dayDifference,
  type Occurrence,
  occurrenceByKey,
  type ScheduleItem,
  shiftOccurrenceKey,
} from '@/core';

/**
 * The occurrence of a related item that belongs together with this one, as the viewer sees it: the event of a
 * linked reminder, or a reminder of an event.
 */
export function relatedScheduleOccurrence(
  occurrence: Occurrence,
  related: ScheduleItem,
  items: readonly ScheduleItem[],
  zone: string,
): Occurrence | undefined {
  const eventKey = occurrence.parentOccurrenceKey ?? occurrence.occurrenceKey;
  const event = items.find(({ id }) => id === related.linkedEventId);
  const days = event ? dayDifference(event.date, related.date) : 0;
  return occurrenceByKey(items, related.id, shiftOccurrenceKey(eventKey, days), zone);
}
