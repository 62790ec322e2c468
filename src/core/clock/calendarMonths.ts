/**
 * Calendar months as plain numbers, year × 12 + month (January 0), and days as days since 1970-01-01.
 * Years are reckoned from March, so that a leap day is the last day of its year.
 */

const MARCH = 2;
const DAYS_FROM_YEAR_ZERO = 719468;

/** The Gregorian calendar repeats, weekdays included, after 400 years. */
export const CALENDAR_CYCLE_DAYS = 146097;
export const CALENDAR_CYCLE_MONTHS = 4800;

/** The first day of a month. */
export function monthStart(month: number): number {
  const year = Math.floor((month - MARCH) / 12);
  const monthOfYear = month - MARCH - year * 12;
  const leapDays = Math.floor(year / 4) - Math.floor(year / 100) + Math.floor(year / 400);
  return year * 365 + leapDays + Math.floor((153 * monthOfYear + 2) / 5) - DAYS_FROM_YEAR_ZERO;
}

/** The month that holds a day. */
export function monthOfDay(day: number): number {
  const days = day + DAYS_FROM_YEAR_ZERO;
  const cycle = Math.floor(days / CALENDAR_CYCLE_DAYS);
  const dayOfCycle = days - cycle * CALENDAR_CYCLE_DAYS;
  const leapDays =
    Math.floor(dayOfCycle / 1460) - Math.floor(dayOfCycle / 36524) + Math.floor(dayOfCycle / 146096);
  const year = Math.floor((dayOfCycle - leapDays) / 365);
  const dayOfYear = dayOfCycle - (year * 365 + Math.floor(year / 4) - Math.floor(year / 100));
  return cycle * CALENDAR_CYCLE_MONTHS + year * 12 + Math.floor((5 * dayOfYear + 2) / 153) + MARCH;
}

/** 0 = Sunday … 6 = Saturday. */
export const weekdayOfDay = (day: number): number => (((day + 4) % 7) + 7) % 7;
