import {
  addDays,
  dayDifference,
  instantReminderTiming,
  linkedReminderRepeat,
  reminderTiming,
  type ScheduleItem,
} from '@/core';
import type { B2Change } from '@/data/schemas';

/** The changes that are shown under another one: the reminders of its event. */
export const linkedTo = ({ id }: B2Change, changes: readonly B2Change[]): B2Change[] =>
  changes.filter((change) => change.linkedTo === id);

/** When a reminder some minutes before an event is due. A clock change may skip the midnight at which a whole day begins. */
export function timeBefore({ date, startMinute, allDay, timeZone }: ScheduleItem, minutes: number) {
  return allDay
    ? reminderTiming(date, startMinute, minutes)
    : instantReminderTiming(date, startMinute, minutes, timeZone);
}

/** A proposed reminder of an event, moved along with the event: carrying out a creation does not move it. */
export function followEvent(reminder: ScheduleItem, before: ScheduleItem, event: ScheduleItem): ScheduleItem {
  const { reminderOffsetMinutes: minutes, titleFromEvent } = reminder;
  const { date, startMinute } =
    minutes === undefined
      ? {
          date: addDays(reminder.date, dayDifference(before.date, event.date)),
          startMinute: reminder.startMinute,
        }
      : timeBefore(event, minutes);
  return {
    ...reminder,
    date,
    startMinute,
    repeat: linkedReminderRepeat(reminder.repeat, event.repeat),
    ...(event.timeZone !== undefined && { timeZone: event.timeZone }),
    ...(titleFromEvent && { title: event.title }),
  };
}
