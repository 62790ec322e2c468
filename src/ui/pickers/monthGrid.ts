import { addDays, type DateKey, parseDateKey, type WeekStart, weekDates } from '@/core';

const CELLS = 42;

/** The first day of a date's month. */
export const monthStart = (date: DateKey): DateKey => `${date.slice(0, 7)}-01`;

/** The first day of the month some months on. */
export function stepMonth(first: DateKey, months: number): DateKey {
  const date = new Date(parseDateKey(first));
  date.setUTCMonth(date.getUTCMonth() + months, 1);
  return date.toISOString().slice(0, 10);
}

/** Six weeks that hold a month; the days around it fill the rows. */
export function monthCells(first: DateKey, weekStart: WeekStart): DateKey[] {
  const [start = first] = weekDates(first, weekStart);
  return Array.from({ length: CELLS }, (_, index) => addDays(start, index));
}
