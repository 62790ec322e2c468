import { addDays, dayDifference, dayNumber } from '../clock/dateKeys';
import { recurrenceDays } from '../rules/recurrenceDays';
import { LAST_DAY } from '../rules/ruleCalendar';
import { daysOnDate } from '../rules/ruleOnDate';
import type { DateKey, MonthlyOn, Recurrence, Weekday } from '../types';

/** What stood on one date stands on another. */
export interface Move {
  from: DateKey;
  to: DateKey;
  days: number;
}

export const moveOf = (from: DateKey, to: DateKey): Move => ({ from, to, days: dayDifference(from, to) });

const sorted = (numbers: readonly number[] | undefined): number[] | undefined =>
  numbers && [...numbers].sort((a, b) => a - b);

const textOf = ({ frequency, interval = 1, weekdays, on }: Recurrence): string =>
  JSON.stringify([frequency, interval, sorted(weekdays), on?.kind === 'dates' ? sorted(on.dates) : on]);

export const isSameRecurrence = (a: Recurrence, b: Recurrence): boolean => textOf(a) === textOf(b);

export const laterWeekday = (weekday: Weekday, days: number): Weekday => (((weekday + days) % 7) + 7) % 7;

const laterMonthDate = (date: number, days: number): number =>
  Number(addDays(`2000-01-${String(date).padStart(2, '0')}`, days).slice(-2));

const laterOn = (on: MonthlyOn, days: number): MonthlyOn =>
  on.kind === 'weekday'
    ? { ...on, weekday: laterWeekday(on.weekday, days) }
    : { ...on, dates: on.dates.map((date) => laterMonthDate(date, days)) };

/**
 * How a recurrence tells its days after a move, if it can: `keepsDays` knows. A single day follows the date ("every
 * month on the 30th"); several move by as many days.
 */
export function movedRecurrence(recurrence: Recurrence, { from, to, days }: Move): Recurrence {
  const { weekdays, on } = recurrence;
  const single = daysOnDate(recurrence, from, to);
  if (single) return { ...recurrence, ...single };
  return {
    ...recurrence,
    ...(weekdays && { weekdays: weekdays.map((weekday) => laterWeekday(weekday, days)) }),
    ...(on && { on: laterOn(on, days) }),
  };
}

/** Long enough to meet short months and leap days. */
const COMPARED_PERIODS = 50;

/**
 * Whether a moved recurrence that counts from one date has, from the moved date on, exactly the days of the old one that
 * counts from another. Of a single day that follows its date only the next one has to fit: months differ in length.
 */
export function keepsDays(before: Recurrence, countedFrom: DateKey, movedFrom: DateKey, move: Move): boolean {
  const { from, to, days } = move;
  if (days === 0 && countedFrom === movedFrom) return true;
  const old = recurrenceDays(dayNumber(countedFrom), before);
  const moved = recurrenceDays(dayNumber(movedFrom), movedRecurrence(before, move));
  const daysInPeriod = before.weekdays?.length ?? (before.on?.kind === 'dates' ? before.on.dates.length : 1);
  const compared = daysOnDate(before, from, to) ? 1 : COMPARED_PERIODS * daysInPeriod;
  let day = dayNumber(from);
  for (let count = 0; count < compared; count++) {
    const next = old.next(day, LAST_DAY);
    if (moved.next(day + days, LAST_DAY) !== next + days) return false;
    day = next + 1;
  }
  return true;
}
