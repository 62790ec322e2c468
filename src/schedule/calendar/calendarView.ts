import {
  addDays,
  type DateKey,
  dayDifference,
  isDateKey,
  parseDateKey,
  type WeekStart,
  weekDates,
} from '@/core';
import { formatDay } from '@/i18n';

/** What the calendar shows: a month's days, a year's months or twelve years. */
export interface StripCalendarView {
  level: 'day' | 'month' | 'year';
  /** The first day of the month, the year, or the first of the twelve years. */
  anchor: string;
}

/** A month page has six rows, whatever the month needs. */
export const MONTH_ROWS = 6;
const MONTH_DAYS = MONTH_ROWS * 7;

const PICKER_ITEMS = 12;
const YEARS_BEFORE = 6;

/** Date keys have years of four digits. */
const [FIRST_YEAR, LAST_YEAR] = [1000, 9999];

export const monthOf = (date: DateKey): DateKey => `${date.slice(0, 7)}-01`;
export const yearOf = (date: DateKey): string => date.slice(0, 4);

const monthStart = (year: number, month: number): DateKey => `${year}-${String(month).padStart(2, '0')}-01`;

/** The 42 days of a month's page; fewer at the end of the year 9999. */
export function monthGrid(month: DateKey, weekStart: WeekStart): DateKey[] {
  const [first = month] = weekDates(month, weekStart);
  return Array.from({ length: MONTH_DAYS }, (_, index) => addDays(first, index)).filter(isDateKey);
}

/** The row of a date on a month's page; -1 when it isn't there. */
export function rowOf(month: DateKey, weekStart: WeekStart, date: DateKey): number {
  const [first = month] = weekDates(month, weekStart);
  const index = dayDifference(first, date);
  return index >= 0 && index < MONTH_DAYS ? Math.floor(index / 7) : -1;
}

export const monthTitle = (month: DateKey): { name: string; year: string } => ({
  name: formatDay(month, { month: 'long' }),
  year: formatDay(month, { year: 'numeric' }),
});

export const yearLabel = (year: string): string => formatDay(`${year}-01-01`, { year: 'numeric' });

export function zoomOut(view: StripCalendarView): StripCalendarView {
  if (view.level === 'year') return view;
  if (view.level === 'day') return { level: 'month', anchor: yearOf(view.anchor) };
  return yearPage(Number(view.anchor) - YEARS_BEFORE);
}

export function zoomIn(view: StripCalendarView, anchor: string): StripCalendarView {
  if (view.level === 'day') return view;
  return { level: view.level === 'year' ? 'month' : 'day', anchor };
}

const yearPage = (first: number): StripCalendarView => ({
  level: 'year',
  anchor: String(Math.min(Math.max(first, FIRST_YEAR), LAST_YEAR - PICKER_ITEMS + 1)),
});

/** The view some pages further; it stops at the first and the last year that a date can have. */
export function shiftView(view: StripCalendarView, offset: number): StripCalendarView {
  const { level, anchor } = view;
  if (level === 'year') return yearPage(Number(anchor) + PICKER_ITEMS * offset);
  if (level === 'month') {
    const year = Number(anchor) + offset;
    return year < FIRST_YEAR || year > LAST_YEAR ? view : { level, anchor: String(year) };
  }
  const months = Number(yearOf(anchor)) * 12 + Number(anchor.slice(5, 7)) - 1 + offset;
  const year = Math.floor(months / 12);
  return year < FIRST_YEAR || year > LAST_YEAR
    ? view
    : { level, anchor: monthStart(year, (months % 12) + 1) };
}

/** The twelve months or years of a picker page. */
export const pickerItems = ({ level, anchor }: StripCalendarView): string[] =>
  Array.from({ length: PICKER_ITEMS }, (_, index) =>
    level === 'month' ? monthStart(Number(anchor), index + 1) : String(Number(anchor) + index),
  );

/** The day of the month that a date key names. */
export const dayOfMonth = (date: DateKey): number => new Date(parseDateKey(date)).getUTCDate();
