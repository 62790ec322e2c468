import {
  addDays,
  dayDifference,
  instantReminderTiming,
  linkedReminderRepeat,
  type ScheduleItem,
} from '@/core';

/** A proposed reminder of an event, moved along with the event: carrying out a creation does not move it. */
export function followEvent(reminder: ScheduleItem, before: ScheduleItem, event: ScheduleItem): ScheduleItem {
  const { reminderOffsetMinutes: minutes, titleFromEvent } = reminder;
  const { date, startMinute } =
    minutes === undefined
      ? {
          date: addDays(reminder.date, dayDifference(before.date, event.date)),
          startMinute: reminder.startMinute,
        }
      : instantReminderTiming(event.date, event.startMinute, minutes, event.timeZone);
  return {
    ...reminder,
    date,
    startMinute,
    repeat: linkedReminderRepeat(reminder.repeat, event.repeat),
    ...(event.timeZone !== undefined && { timeZone: event.timeZone }),
    ...(titleFromEvent && { title: event.title }),
  };
}
