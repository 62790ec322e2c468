import { addDays, type DateKey, dayDifference, type Occurrence, type ScheduleItem } from '@/core';
import { relativeReminderTime } from '../linked/relativeReminderTime';
import { slotOf } from './editScopes';

/**
 * The day from which "this and following" counts a linked reminder that gets a time of its own. What the event or the
 * reminder was moved by alone doesn't reach the others. `picked` is the date that the user chose for it, if any.
 */
export function linkedDay(target: Occurrence, event: ScheduleItem, picked: DateKey | null): DateKey {
  const { parentOccurrenceDate: day, parentOccurrenceKey: key = '', occurrenceDate } = target;
  if (!day) return occurrenceDate;
  const { date = day, startMinute = (slotOf(event, target)?.slot ?? event).startMinute } =
    event.exceptions?.[key]?.patch ?? {};
  if (picked) return addDays(picked, dayDifference(date, day));
  const { reminderOffsetMinutes: offset } = target;
  return offset === undefined ? occurrenceDate : relativeReminderTime(day, startMinute, offset).date;
}
