import { dayKey } from '../clock/dateKeys';
import type { DateKey } from '../types';
import { greatestCommonDivisor, NO_DAY, type RecurrenceDays } from './recurrenceDays';

const MAX_COMPARED_DAYS = 250_000;
/** The bits of the days of the month from the 28th on: each can be a month's last. */
const FROM_28TH = 1 << 27;

/** Where the second recurrence's day lies: on the first one's, the day after or the day before. */
export type DayOffset = 0 | 1 | -1;

export interface Meeting {
  day: number;
  /** The day as a date; null when the recurrences never meet. */
  date: DateKey | null;
  /** More days had to be compared than a rule may need. */
  complex: boolean;
}

/** Whether a day of the month among `before` can come right before one among `after`. */
const canPrecede = (before: number, after: number): boolean =>
  ((before << 1) & after) !== 0 || (before >= FROM_28TH && (after & 1) !== 0);

/** Tells from the weekdays and the days of the month alone that two recurrences never come together. */
function neverMeet(first: RecurrenceDays, second: RecurrenceDays, offset: DayOffset): boolean {
  const weekdays = second.weekdays | (second.weekdays << 7) | (second.weekdays << 14);
  if (((weekdays >> (7 + offset)) & first.weekdays) === 0) return true;
  if (offset === 0) return (first.monthDays & second.monthDays) === 0;
  return offset === 1
    ? !canPrecede(first.monthDays, second.monthDays)
    : !canPrecede(second.monthDays, first.monthDays);
}

/** The first day from `from` to `to` on which `first` falls while `second` falls `offset` days later. */
function firstMeeting(
  first: RecurrenceDays,
  second: RecurrenceDays,
  offset: DayOffset,
  from: number,
  to: number,
): number {
  if (neverMeet(first, second, offset)) return NO_DAY;
  // Days that never meet within the cycle both share never meet at all.
  const sharedCycle = (first.cycle / greatestCommonDivisor(first.cycle, second.cycle)) * second.cycle;
  const end = Math.min(to, from + sharedCycle - 1);
  let day = first.next(from, end);
  while (day <= end) {
    const candidate = second.next(day + offset, end + offset) - offset;
    if (candidate === day) return day;
    if (candidate > end) break;
    day = first.next(candidate, end);
  }
  return NO_DAY;
}

/** Whether the search has more days to compare than a rule may need. */
function isComplex(
  first: RecurrenceDays,
  second: RecurrenceDays,
  offset: DayOffset,
  start: number,
  last: number,
): boolean {
  if (!first.byMonth && !second.byMonth) return false;
  // The days that count are the first recurrence's, unless only the second goes by months.
  const [compared, shift] = first.byMonth ? [first, 0] : [second, offset];
  const before = compared.countUntil(start + shift - 1);
  return compared.countUntil(last + shift) - before > MAX_COMPARED_DAYS;
}

/**
 * The first day between a series' start and ending on which `first` falls while `second` falls `offset` days
 * later, the later day inside the series too.
 */
export function findMeeting(
  first: RecurrenceDays,
  second: RecurrenceDays,
  offset: DayOffset,
  start: number,
  ending: number,
): Meeting {
  const last = offset === 1 ? ending - 1 : ending;
  const day = firstMeeting(first, second, offset, offset === -1 ? start + 1 : start, last);
  return {
    day,
    date: day === NO_DAY ? null : dayKey(day),
    complex: isComplex(first, second, offset, start, Math.min(day - 1, last)),
  };
}
