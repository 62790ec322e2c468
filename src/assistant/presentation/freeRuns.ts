import { addDays, type DateKey } from '@/core';
import type { CardOf } from './replyTypes';

type FreeDayCard = CardOf<'availability'>;

/** Days that say the same, one after another: the first of them stands for all. */
interface FreeRun {
  card: FreeDayCard;
  last: DateKey;
  days: number;
}

/** Fewer are told one by one. */
const LEAST_DAYS = 3;

const isWhole = ({ start, end, windows: [first] }: FreeDayCard): boolean =>
  first?.start === start && first.end === end;

const saysSame = (one: FreeDayCard, other: FreeDayCard): boolean =>
  (['start', 'end', 'minutes', 'gap', 'timeZone'] as const).every((field) => one[field] === other[field]);

/** The searched days as a list shows them: a week that is free from end to end is one entry, not seven. */
export function freeRuns(days: readonly FreeDayCard[], suggested?: DateKey): FreeRun[] {
  const runs: FreeDayCard[][] = [];
  for (const day of days) {
    const run = runs.at(-1);
    const before = run?.at(-1);
    const isNext = before !== undefined && addDays(before.date, 1) === day.date && saysSame(before, day);
    const goesOn = isNext && [before, day].every((each) => isWhole(each) && each.date !== suggested);
    if (goesOn) run?.push(day);
    else runs.push([day]);
  }
  return runs
    .flatMap((run) => (run.length < LEAST_DAYS ? run.map((day) => [day]) : [run]))
    .flatMap((run) => {
      const [card, last] = [run[0], run.at(-1)];
      return card && last ? [{ card, last: last.date, days: run.length }] : [];
    });
}
