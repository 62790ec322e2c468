import {
  addDays,
  type ClockReading,
  type DateKey,
  nextRepeatInstances,
  occurrencesForDate,
  type ScheduleItem,
} from '@/core';

export interface StartTime {
  date: DateKey;
  startMinute: number;
}

/** So many days are looked at one by one, with all changes of single dates; beyond them the rule tells. */
const DAYS = 63;

/** When an item is next due and not done yet, or null. */
export function nextTime(item: ScheduleItem, now: ClockReading): StartTime | null {
  const alone = [item];
  for (let days = 0; days < DAYS; days++) {
    const date = addDays(now.date, days);
    const starts = occurrencesForDate(alone, date)
      .filter(({ displayContinued, doneAt }) => !displayContinued && !doneAt)
      .map(({ startMinute }) => startMinute)
      .filter((startMinute) => days > 0 || startMinute >= now.minute);
    if (starts.length > 0) return { date, startMinute: Math.min(...starts) };
  }
  const beyond = addDays(now.date, DAYS);
  const { date, startMinute, repeat } = item;
  if (repeat.frequency === 'none') return date >= beyond ? { date, startMinute } : null;
  const [next] = nextRepeatInstances(date, repeat, item, beyond, 1);
  return next ? { date: next.date, startMinute: next.startMinute } : null;
}
