import { addDays } from '../clock/dateKeys';
import type { DateKey, Recurrence, RepeatRule, SchedulePattern } from '../types';

/** Random numbers for tests: the same at every run, so that a case that fails is named by its seed. */
export const randomFrom = (seed: number) => {
  let state = (seed + 1) * 2654435761;
  const below = (limit: number): number => {
    state = (Math.imul(state ^ (state >>> 15), 2246822519) + 3266489917) | 0;
    return (state >>> 8) % limit;
  };
  return {
    below,
    pick: <T>(first: T, ...others: T[]): T => [first, ...others][below(others.length + 1)] ?? first,
  };
};
export type Random = ReturnType<typeof randomFrom>;

const some = (random: Random, from: number, to: number): number[] => {
  const numbers = Array.from({ length: to - from + 1 }, (_, index) => from + index);
  const chosen = numbers.filter(() => random.below(4) === 0);
  return chosen.length > 0 ? chosen : [from + random.below(numbers.length)];
};

export const randomRecurrence = (random: Random): Recurrence => {
  const { below, pick } = random;
  const interval = pick(undefined, 1, 2, 3, 5, 12);
  const byWeekday = { kind: 'weekday', ordinal: pick(1, 2, 3, 4, -1), weekday: below(7) } as const;
  return pick<Recurrence>(
    { frequency: 'daily', interval },
    { frequency: 'weekly', interval, weekdays: pick(undefined, some(random, 0, 6)) },
    { frequency: 'monthly', interval, on: pick(undefined, { kind: 'dates', dates: some(random, 1, 31) }) },
    { frequency: 'monthly', interval, on: byWeekday },
    { frequency: 'yearly', interval },
  );
};

const randomPattern = (random: Random, index: number): SchedulePattern => ({
  id: `p${index}`,
  recurrence: randomRecurrence(random),
  times: Array.from({ length: 1 + random.below(2) }, (_, slot) => ({
    id: `t${slot}`,
    startMinute: random.below(48) * 30,
    duration: random.pick(30, 60, 120, 600, 1500),
  })),
});

export const randomPatternRule = (random: Random, start: DateKey): RepeatRule => {
  const patterns = [0, 1, 2].slice(0, 1 + random.below(3)).map((index) => randomPattern(random, index));
  return {
    frequency: patterns[0]?.recurrence.frequency ?? 'daily',
    patterns,
    allowOverlaps: true,
    ...random.pick({}, { until: addDays(start, random.below(900)) }, { count: 1 + random.below(40) }),
  };
};
