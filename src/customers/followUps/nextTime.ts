import {
  addDays,
  type ClockReading,
  type DateKey,
  displayOccurrencesForDate,
  occurrenceNear,
  type ScheduleItem,
} from '@/core';

/** On the user's clock. */
export interface StartTime {
  date: DateKey;
  startMinute: number;
}

/** When an item is next due and not done yet, or null. */
export function nextTime(item: ScheduleItem, now: ClockReading, zone: string): StartTime | null {
  const alone = [item];
  let from = now.date;
  for (;;) {
    const date = occurrenceNear(alone, item.id, from, zone)?.displayDate;
    if (date === undefined || date < from) return null;
    const starts = displayOccurrencesForDate(alone, date, zone)
      .filter(({ displayContinued, doneAt }) => !displayContinued && !doneAt)
      .map(({ displayStartMinute }) => displayStartMinute)
      .filter((startMinute) => date > now.date || startMinute >= now.minute);
    if (starts.length > 0) return { date, startMinute: Math.min(...starts) };
    from = addDays(date, 1);
  }
}
