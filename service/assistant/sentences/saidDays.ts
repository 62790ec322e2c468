import type { DateKey } from '@/core';
import { RANGE } from './clockTimes';
import { type DateMatch, findDate, type Lean } from './dates';
import { cut, GAP } from './gaps';
import type { DateRange } from './monthDays';
import { SPAN } from './numbers';

/** The date that follows another one: "后天" is reckoned from today, "31号" from the date before it. */
export function dateAfter(rest: string, { from }: DateRange, today: DateKey): DateMatch | undefined {
  const date = findDate(rest, today, 'future');
  return date?.next ? findDate(rest, from, 'future') : date;
}

/** "从下周开始" names where something begins, not how long it goes on. */
const BEGINNING = new RegExp(`从${GAP}(?:开始|起)?|${GAP}(?:开始|起)(?=[，,]?(?:每|连续|${GAP}|${SPAN}))`);
const UNTIL = new RegExp(`${GAP}${RANGE}`);
const FROM_TO = new RegExp(`${GAP}${RANGE}${GAP}`);
const ALL_OF_THEM = new RegExp(`${GAP}都`);
const IN_A_ROW = new RegExp(`^${GAP}*([、和跟及]?)$`);

/** The date that follows another one directly, with what joins them. */
function nextInRow(rest: string, date: DateMatch, today: DateKey): DateMatch | undefined {
  const { index } = date;
  const next = dateAfter(rest, date, today);
  const joint = next && next.index > index ? IN_A_ROW.exec(rest.slice(index, next.index)) : null;
  // In "25号平安夜活动" the second date is part of the title.
  if (!next || !joint || (!joint[1] && next.from < date.from)) return undefined;
  return { ...next, index, length: next.index + next.length - index };
}

/** The days that a text names, and what is left of it without them. */
export interface SaidDays {
  rest: string;
  date?: DateMatch;
  /** The last of them, where the first and the last are named. */
  last?: DateRange;
  others: DateRange[];
  isBeginning: boolean;
  isAll: boolean;
}

export function readDays(text: string, today: DateKey, lean: Lean): SaidDays {
  const date = findDate(text, today, lean);
  if (!date) return { rest: text, others: [], isBeginning: false, isAll: false };
  let rest = cut(text, date);
  const isBeginning = BEGINNING.test(rest);
  if (isBeginning) rest = rest.replace(BEGINNING, GAP);
  const last = UNTIL.test(rest) ? dateAfter(rest, date, today) : undefined;
  if (last)
    return { rest: cut(rest, last).replace(FROM_TO, GAP), date, last, others: [], isBeginning, isAll: true };
  const others: DateRange[] = [];
  for (let next = nextInRow(rest, date, today); next; next = nextInRow(rest, next, today)) {
    rest = cut(rest, next);
    // "12月28日周一" is one day.
    if (next.from !== date.from) others.push({ from: next.from, to: next.to });
  }
  return { rest, date, others, isBeginning, isAll: date.from !== date.to && ALL_OF_THEM.test(rest) };
}
