import type { Occurrence, ScheduleItem } from '@/core';
import { relatedScheduleOccurrence } from '@/items';

export interface LinkedReminder {
  item: ScheduleItem;
  occurrence: Occurrence;
}

export interface LinkedItems {
  /** The event that a linked reminder belongs to. */
  event?: ScheduleItem;
  /** Its occurrence to which the reminder belongs. */
  eventOccurrence?: Occurrence;
  /** The reminders of an event for this occurrence. */
  reminders: LinkedReminder[];
}

/** What belongs together with an occurrence, in the current schedule. */
export function linkedItems(
  occurrence: Occurrence,
  schedule: readonly ScheduleItem[],
  zone: string,
): LinkedItems {
  if (occurrence.itemType === 'event') {
    const reminders = schedule.flatMap((item) => {
      if (item.linkedEventId !== occurrence.id) return [];
      const related = relatedScheduleOccurrence(occurrence, item, schedule, zone);
      return related ? { item, occurrence: related } : [];
    });
    return { reminders };
  }
  const event = schedule.find(({ id }) => id === occurrence.linkedEventId);
  if (!event) return { reminders: [] };
  return {
    event,
    eventOccurrence: relatedScheduleOccurrence(occurrence, event, schedule, zone),
    reminders: [],
  };
}
