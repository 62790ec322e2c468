import { type DateKey, reminderTiming } from '@/core';

/** The date and minute that lie some minutes before a start, on a clock that never changes. */
export function relativeReminderTime(
  date: DateKey,
  startMinute: number,
  offset: number,
): { date: DateKey; startMinute: number } {
  const timing = reminderTiming(date, startMinute, offset);
  return { date: timing.date, startMinute: timing.startMinute };
}
