import { describe, expect, it } from 'vitest';
import { dayNumber } from '../clock/dateKeys';
import type { Recurrence } from '../types';
import { NO_DAY, recurrenceDays } from './recurrenceDays';
import { randomFrom, randomRecurrence } from './testRules';

const DAY = 86_400_000;
const dateOf = (day: number): Date => new Date(day * DAY);
const months = (date: Date): number => date.getUTCFullYear() * 12 + date.getUTCMonth();
const monday = (day: number): number => day - ((dateOf(day).getUTCDay() + 6) % 7);

/** Whether a recurrence falls on a day, told from the calendar alone. */
const falls = (start: number, recurrence: Recurrence, day: number): boolean => {
  const { frequency, interval = 1, weekdays, on } = recurrence;
  const [first, date] = [dateOf(start), dateOf(day)];
  const sameDate = date.getUTCDate() === first.getUTCDate();
  if (day < start) return false;
  if (frequency === 'daily') return (day - start) % interval === 0;
  if (frequency === 'weekly') {
    const weeks = (monday(day) - monday(start)) / 7;
    return weeks % interval === 0 && (weekdays ?? [first.getUTCDay()]).includes(date.getUTCDay());
  }
  const between = months(date) - months(first);
  if (frequency === 'yearly') return sameDate && between % (12 * interval) === 0;
  if (between % interval !== 0) return false;
  if (!on) return sameDate;
  if (on.kind === 'dates') return on.dates.includes(date.getUTCDate());
  const isLast = months(dateOf(day + 7)) !== months(date);
  const ordinal = Math.ceil(date.getUTCDate() / 7);
  return date.getUTCDay() === on.weekday && (on.ordinal === -1 ? isLast : ordinal === on.ordinal);
};

describe('the days of a recurrence', () => {
  it('are those that the calendar gives', () => {
    for (let seed = 0; seed < 80; seed++) {
      const random = randomFrom(seed);
      const start = dayNumber('1999-12-20') + random.below(1600);
      const recurrence = randomRecurrence(random);
      const days = recurrenceDays(start, recurrence);
      const expected: number[] = [];
      for (let day = start - 5; day < start + 4500; day++) {
        if (falls(start, recurrence, day)) expected.push(day);
        const isLast = expected[expected.length - 1] === day;
        if (days.has(day) !== isLast || days.countUntil(day) !== expected.length) {
          expect.fail(`seed ${seed}, day ${day - start}: ${JSON.stringify(recurrence)}`);
        }
      }
      const end = start + 4499;
      const walked: number[] = [];
      for (let day = days.next(start - 5, end); day <= end; day = days.next(day + 1, end)) walked.push(day);
      expect(walked, `seed ${seed}: ${JSON.stringify(recurrence)}`).toEqual(expected);
    }
  });

  it('are counted over thousands of years', () => {
    const start = dayNumber('2024-01-31');
    const lastDay = dayNumber('9999-12-31');
    const monthly = recurrenceDays(start, { frequency: 'monthly' });
    expect(monthly.countUntil(lastDay)).toBe((9999 - 2023) * 7);
    const leapDays = recurrenceDays(dayNumber('2024-02-29'), { frequency: 'yearly' });
    expect(leapDays.countUntil(lastDay)).toBe(1934);
  });

  it('can be none at all', () => {
    const start = dayNumber('2024-02-01');
    const never = recurrenceDays(start, {
      frequency: 'monthly',
      interval: 12,
      on: { kind: 'dates', dates: [30] },
    });
    expect(never.next(start, dayNumber('9999-12-31'))).toBe(NO_DAY);
  });
});
