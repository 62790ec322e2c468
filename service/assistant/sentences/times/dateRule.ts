import type { DateKey } from '@/core';
import { type DateRange, day, inYear, yearOf } from './monthDays';

/** Dates without a year or month are to come, but what happened has gone by. */
export type Lean = 'future' | 'past';

export interface DateRule {
  pattern: RegExp;
  read(match: readonly string[], today: DateKey, lean: Lean): DateRange | undefined;
  /** Whether it comes again and again, so that another one may be meant. */
  isOpen?: boolean;
  /** Whether it falls on another date each year. */
  isMoving?: boolean;
  /** Where it only tells of what has happened. */
  lean?: Lean;
}

/** How many weeks, months or years a word is away: "上上", "上", "这", "下", "下下". */
export const distance = (word: string): number =>
  (word.match(/下/g)?.length ?? 0) -
  (word.match(/上/g)?.length ?? 0) +
  (word === '明' ? 1 : 0) -
  (word === '去' ? 1 : 0);

/** The first of some candidates, in the order of time, that fits the lean. */
export const fitting = (
  candidates: readonly (DateKey | undefined)[],
  today: DateKey,
  lean: Lean,
): DateRange | undefined => {
  const known = candidates.filter((key) => key !== undefined);
  const found =
    lean === 'future' ? known.find((key) => key >= today) : known.filter((key) => key <= today).at(-1);
  return found === undefined ? undefined : day(found);
};

export const monthAndDay = (month: number, dayOfMonth: number, today: DateKey, lean: Lean) =>
  fitting(
    [-1, 0, 1, 2, 3, 4].map((years) => inYear(yearOf(today) + years, month, dayOfMonth)),
    today,
    lean,
  );
