import {
  addDays,
  type ClockReading,
  DAY_MINUTES,
  type DateKey,
  type ScheduleItem,
  skippedTime,
  zonedClock,
} from '@/core';

const MORNING = 540;
const LAST_WHOLE_HOUR = 1380;

/** The first minute from `start` in steps that no clock change skips on that date. */
function firstReal(date: DateKey, start: number, step: number, zone: string): number | undefined {
  for (let minute = start; minute < DAY_MINUTES; minute += step) {
    if (!skippedTime(date, minute, zone)) return minute;
  }
  return undefined;
}

/** When a new item on a day starts: the next full hour today, in the morning on any other day. */
export function defaultStart(date: DateKey, zone: string, now: number = Date.now()): ClockReading {
  const today = zonedClock(now, zone);
  if (today.date !== date) return { date, minute: firstReal(date, MORNING, 60, zone) ?? MORNING };
  if (today.minute < LAST_WHOLE_HOUR) {
    const minute = firstReal(date, (Math.floor(today.minute / 60) + 1) * 60, 60, zone);
    if (minute !== undefined) return { date, minute };
  }
  const from = today.minute + (now % 60_000 > 0 ? 1 : 0);
  const minute = firstReal(date, Math.ceil(from / 5) * 5, 5, zone);
  if (minute !== undefined) return { date, minute };
  const tomorrow = addDays(date, 1);
  return { date: tomorrow, minute: firstReal(tomorrow, 0, 5, zone) ?? 0 };
}

export const defaultCategoryId = (
  ids: readonly string[],
  lastUsed: string | null | undefined,
): string | null => ids.find((id) => id === lastUsed) ?? ids[0] ?? null;

/** The reminder that a new event starts with: an all-day event has no start to be reminded before. */
export function newEventReminder(reminder: ScheduleItem, allDay: boolean, date: DateKey): ScheduleItem {
  if (!allDay) return reminder;
  const { reminderOffsetMinutes: _, ...atSetTime } = reminder;
  return { ...atSetTime, date, startMinute: MORNING, timeSource: 'explicit' };
}
