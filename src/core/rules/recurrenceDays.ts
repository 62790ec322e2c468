import {
  CALENDAR_CYCLE_DAYS,
  CALENDAR_CYCLE_MONTHS,
  monthOfDay,
  monthStart,
  weekdayOfDay,
} from '../clock/calendarMonths';
import type { MonthlyOn, Recurrence, Weekday } from '../types';

/** No such day: later than every day, so that a loop over days ends on it. */
export const NO_DAY = Number.POSITIVE_INFINITY;

/**
 * The days of one recurrence as day numbers. Every answer is a few integer operations, however long the series
 * has run: the schedule asks for thousands of them at each change.
 */
export interface RecurrenceDays {
  has(day: number): boolean;
  /** How many of the days lie on or before the given one. */
  countUntil(day: number): number;
  /** The first of the days from `from` to `to`, both included and finite, or `NO_DAY`. */
  next(from: number, to: number): number;
  /** After the start the days repeat with this many days. */
  cycle: number;
  /** Whether months or years are counted, not days or weeks. */
  byMonth: boolean;
  /** The weekdays and the days of the month (from 1) that can be met, one bit each. */
  weekdays: number;
  monthDays: number;
}

const ANY_WEEKDAY = 0b111_1111;
const ANY_MONTH_DAY = 0x7fff_ffff;

const bits = (numbers: readonly number[]): number => numbers.reduce((mask, bit) => mask | (1 << bit), 0);

export const greatestCommonDivisor = (a: number, b: number): number =>
  b === 0 ? a : greatestCommonDivisor(b, a % b);

const noDays: RecurrenceDays = {
  has: () => false,
  countUntil: () => 0,
  next: () => NO_DAY,
  cycle: 1,
  byMonth: false,
  weekdays: 0,
  monthDays: 0,
};

const singleDay = (start: number): RecurrenceDays => ({
  has: (day) => day === start,
  countUntil: (day) => (day < start ? 0 : 1),
  next: (from, to) => (from <= start && start <= to ? start : NO_DAY),
  cycle: 1,
  byMonth: false,
  weekdays: ANY_WEEKDAY,
  monthDays: ANY_MONTH_DAY,
});

const everyDays = (start: number, interval: number): RecurrenceDays => ({
  has: (day) => day >= start && (day - start) % interval === 0,
  countUntil: (day) => (day < start ? 0 : Math.floor((day - start) / interval) + 1),
  next: (from, to) => {
    const day = from <= start ? start : start + Math.ceil((from - start) / interval) * interval;
    return day <= to ? day : NO_DAY;
  },
  cycle: interval,
  byMonth: false,
  weekdays: interval % 7 === 0 ? bits([weekdayOfDay(start)]) : ANY_WEEKDAY,
  monthDays: ANY_MONTH_DAY,
});

const mondayIndex = (weekday: Weekday): number => (weekday + 6) % 7;

/** Weeks run from Monday to Sunday; the first one is the week that holds the start. */
function everyWeeks(start: number, interval: number, weekdays: readonly Weekday[]): RecurrenceDays {
  const monday = start - mondayIndex(weekdayOfDay(start));
  const period = interval * 7;
  const days = [...new Set(weekdays.map(mondayIndex))].sort((a, b) => a - b);
  const [firstDay] = days;
  if (firstDay === undefined) return noDays;

  const countFromMonday = (day: number): number => {
    const dayOfPeriod = (day - monday) % period;
    let count = ((day - monday - dayOfPeriod) / period) * days.length;
    for (const index of days) if (index <= dayOfPeriod) count++;
    return count;
  };
  const beforeStart = countFromMonday(start) - (days.includes(start - monday) ? 1 : 0);

  return {
    has: (day) => day >= start && days.includes((day - monday) % period),
    countUntil: (day) => (day < start ? 0 : countFromMonday(day) - beforeStart),
    next: (from, to) => {
      const earliest = Math.max(from, start);
      const dayOfPeriod = (earliest - monday) % period;
      let next = period + firstDay;
      for (const index of days) if (index >= dayOfPeriod && index < next) next = index;
      const day = earliest - dayOfPeriod + next;
      return day <= to ? day : NO_DAY;
    },
    cycle: period,
    byMonth: false,
    weekdays: bits(weekdays),
    monthDays: ANY_MONTH_DAY,
  };
}

/** Which days of a month a monthly recurrence takes; the month comes with its first day. */
interface DaysOfMonth {
  /** The first of them from a day of the month on, or 0. */
  next(month: number, first: number, from: number): number;
  count(month: number, first: number, upTo: number): number;
  /** How many every month has; null when short months have fewer. */
  perMonth: number | null;
  weekdays: number;
  monthDays: number;
}

/** A month that is too short for a listed day goes without it. */
function listedDays(dates: readonly number[]): DaysOfMonth {
  const days = [...new Set(dates)].sort((a, b) => a - b);
  return {
    next: (month, first, from) => {
      const day = days.find((listed) => listed >= from) ?? 0;
      return day <= 28 || first + day <= monthStart(month + 1) ? day : 0;
    },
    count: (month, first, upTo) => {
      const last = upTo <= 28 ? upTo : Math.min(upTo, monthStart(month + 1) - first);
      let count = 0;
      for (const day of days) if (day <= last) count++;
      return count;
    },
    perMonth: days.every((day) => day <= 28) ? days.length : null,
    weekdays: ANY_WEEKDAY,
    monthDays: bits(days.map((day) => day - 1)),
  };
}

function weekdayOfMonth(ordinal: number, weekday: Weekday): DaysOfMonth {
  const dayIn = (month: number, first: number): number => {
    if (ordinal !== -1) return ordinal * 7 - 6 + ((weekday - weekdayOfDay(first) + 7) % 7);
    const last = monthStart(month + 1) - 1;
    return last - first + 1 - ((weekdayOfDay(last) - weekday + 7) % 7);
  };
  const earliest = ordinal === -1 ? 22 : ordinal * 7 - 6;
  const possible = Array.from({ length: ordinal === -1 ? 10 : 7 }, (_, index) => earliest + index);
  return {
    next: (month, first, from) => {
      const day = dayIn(month, first);
      return day >= from ? day : 0;
    },
    count: (month, first, upTo) => (dayIn(month, first) <= upTo ? 1 : 0),
    perMonth: 1,
    weekdays: bits([weekday]),
    monthDays: bits(possible.map((day) => day - 1)),
  };
}

function everyMonths(start: number, interval: number, days: DaysOfMonth): RecurrenceDays {
  const startMonth = monthOfDay(start);
  const startFirst = monthStart(startMonth);
  const common = greatestCommonDivisor(interval, CALENDAR_CYCLE_MONTHS);
  const periodsInCycle = CALENDAR_CYCLE_MONTHS / common;

  /** At n, how many days the first n periods have; it grows as far as it is asked, at most over one cycle. */
  const totals = [0];
  const totalUntil = (periods: number): number => {
    let total = totals[totals.length - 1] ?? 0;
    while (totals.length <= periods) {
      const month = startMonth + (totals.length - 1) * interval;
      total += days.count(month, monthStart(month), 31);
      totals.push(total);
    }
    return totals[periods] ?? 0;
  };
  const countPeriods = (periods: number): number => {
    if (days.perMonth !== null) return periods * days.perMonth;
    const rest = periods % periodsInCycle;
    const cycles = (periods - rest) / periodsInCycle;
    return (cycles > 0 ? cycles * totalUntil(periodsInCycle) : 0) + totalUntil(rest);
  };
  const beforeStart = days.count(startMonth, startFirst, start - startFirst);

  return {
    has: (day) => {
      if (day < start) return false;
      const month = monthOfDay(day);
      if ((month - startMonth) % interval !== 0) return false;
      const first = monthStart(month);
      return days.next(month, first, day - first + 1) === day - first + 1;
    },
    countUntil: (day) => {
      if (day < start) return 0;
      const month = monthOfDay(day);
      const periods = Math.floor((month - startMonth) / interval);
      const current = startMonth + periods * interval;
      const first = monthStart(current);
      return countPeriods(periods) + days.count(current, first, Math.min(day - first + 1, 31)) - beforeStart;
    },
    next: (from, to) => {
      const earliest = Math.max(from, start);
      let month = startMonth + Math.ceil((monthOfDay(earliest) - startMonth) / interval) * interval;
      let first = monthStart(month);
      while (first <= to) {
        const found = days.next(month, first, Math.max(earliest - first + 1, 1));
        if (found > 0) return first + found - 1 <= to ? first + found - 1 : NO_DAY;
        month += interval;
        first = monthStart(month);
      }
      return NO_DAY;
    },
    cycle: (interval / common) * CALENDAR_CYCLE_DAYS,
    byMonth: true,
    weekdays: days.weekdays,
    monthDays: days.monthDays,
  };
}

const daysOfMonth = (on: MonthlyOn): DaysOfMonth =>
  on.kind === 'dates' ? listedDays(on.dates) : weekdayOfMonth(on.ordinal, on.weekday);

/** Prepares the days of a recurrence from its start; what the recurrence leaves open comes from the start. */
export function recurrenceDays(start: number, recurrence: Recurrence): RecurrenceDays {
  const { frequency, interval = 1, weekdays, on } = recurrence;
  // The editor also looks at rules that are not valid yet.
  if (!Number.isInteger(interval) || interval < 1) return noDays;
  const ownDate = () => listedDays([start - monthStart(monthOfDay(start)) + 1]);
  switch (frequency) {
    case 'none':
      return singleDay(start);
    case 'daily':
      return everyDays(start, interval);
    case 'weekly':
      return everyWeeks(start, interval, weekdays ?? [weekdayOfDay(start)]);
    case 'monthly':
      return everyMonths(start, interval, on ? daysOfMonth(on) : ownDate());
    case 'yearly':
      return everyMonths(start, interval * 12, ownDate());
  }
}
