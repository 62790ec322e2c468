import { type Occurrence, occurrenceByKey } from '@/core';
import { relatedScheduleOccurrence } from '@/items';
import type { EventCard } from '../../presentation/replyTypes';

/** The event of a linked reminder, as a card of its own. */
export const parentCard = (reminder: EventCard): EventCard | null => {
  const { parent } = reminder;
  if (!parent) return null;
  const { value, category, actualDate, occurrenceKey = actualDate, display } = parent;
  return {
    kind: 'event',
    reference: { kind: 'event', id: value.id, occurrenceKey },
    value,
    category,
    actualDate,
    occurrenceKey,
    display,
    linkedReminders: [reminder.value],
  };
};

const reminderCard = (event: EventCard, reminder: Occurrence, zone: string): EventCard => {
  const { actualDate, occurrenceKey, startInstant } = reminder;
  const { value, category, display } = event;
  return {
    kind: 'event',
    reference: { kind: 'reminder', id: reminder.id, occurrenceKey },
    value: reminder,
    category,
    actualDate,
    occurrenceKey,
    display: {
      date: reminder.displayDate,
      startMinute: reminder.displayStartMinute,
      duration: reminder.displayDuration,
      timeZone: zone,
      continued: reminder.displayContinued,
      ...(startInstant !== undefined && { startInstant }),
    },
    linkedReminders: [],
    parent: { value, category, actualDate: event.actualDate, occurrenceKey: event.occurrenceKey, display },
  };
};

/** The reminders that belong to the shown occurrence of an event; one without a time there has no card. */
export function reminderCards(event: EventCard, zone: string): EventCard[] {
  const family = [event.value, ...event.linkedReminders];
  const occurrence = occurrenceByKey(family, event.value.id, event.occurrenceKey, zone);
  if (!occurrence) return [];
  return event.linkedReminders.flatMap((reminder) => {
    const found = relatedScheduleOccurrence(occurrence, reminder, family, zone);
    return found ? reminderCard(event, found, zone) : [];
  });
}
