import { isDateKey } from '../clock/dateKeys';
import { calendarText } from '../texts/calendarText';
import type { DateKey, Recurrence, RepeatFrequency } from '../types';

const frequencies: readonly RepeatFrequency[] = ['none', 'daily', 'weekly', 'monthly', 'yearly'];

export const isInteger = (value: unknown, min: number, max: number): value is number =>
  typeof value === 'number' && Number.isInteger(value) && value >= min && value <= max;

/** The text of the first broken rule, or null. */
export type Problem = string | null;

export const startProblem = (start: DateKey): Problem =>
  isDateKey(start) ? null : calendarText('core.repeat.error.invalidDate');

export const frequencyProblem = (recurrence: Recurrence | null | undefined): Problem =>
  recurrence && frequencies.includes(recurrence.frequency)
    ? null
    : calendarText('core.repeat.error.frequency');

export const intervalProblem = ({ interval }: Recurrence): Problem =>
  interval === undefined || isInteger(interval, 1, 999)
    ? null
    : calendarText('core.repeat.error.intervalRange');

/** Checks the weekdays and the days of the month. */
export function daysProblem({ frequency, weekdays, on }: Recurrence): Problem {
  if (weekdays !== undefined) {
    const valid =
      frequency === 'weekly' &&
      Array.isArray(weekdays) &&
      weekdays.length > 0 &&
      weekdays.every((weekday) => isInteger(weekday, 0, 6));
    if (!valid) return calendarText('core.repeat.error.weekday');
  }
  if (on === undefined) return null;
  if (frequency !== 'monthly' || on === null) return calendarText('core.repeat.error.monthDatesMonthly');
  if (on.kind === 'dates') {
    const valid =
      Array.isArray(on.dates) && on.dates.length > 0 && on.dates.every((date) => isInteger(date, 1, 31));
    return valid ? null : calendarText('core.repeat.error.monthDate');
  }
  const valid = on.kind === 'weekday' && [1, 2, 3, 4, -1].includes(on.ordinal) && isInteger(on.weekday, 0, 6);
  return valid ? null : calendarText('core.repeat.error.monthlyWeekday');
}

/** Checks the days of one pattern, which has neither ending nor window. */
export const recurrenceProblem = (recurrence: Recurrence, start: DateKey): Problem =>
  startProblem(start) ??
  frequencyProblem(recurrence) ??
  intervalProblem(recurrence) ??
  daysProblem(recurrence);
