import { addDays, type DateKey, parseDateKey, type RepeatRule, type Weekday } from '@/core';
import { MONDAY_FIRST } from './dates';
import { NUMBER, readNumber } from './numbers';

export interface RepeatMatch {
  index: number;
  length: number;
  repeat: RepeatRule;
  /** The first day of the rule from a date on. */
  firstFrom(date: DateKey): DateKey;
}

type Reading = [RepeatRule, isOnRule: (date: DateKey) => boolean];

const weekdayOf = (date: DateKey): Weekday => new Date(parseDateKey(date)).getUTCDay();
const dayOfMonth = (date: DateKey): number => Number(date.slice(8));

const weekly = (weekdays: Weekday[], interval?: number): Reading => [
  { frequency: 'weekly', weekdays, ...(interval && { interval }) },
  (date) => weekdays.includes(weekdayOf(date)),
];

/** "一三五" and "二和周四" name days from Monday on. */
const weekdaysIn = (text: string): Weekday[] =>
  [...text.replace(/天/g, '日')].flatMap((character) => {
    const index = MONDAY_FIRST.indexOf(character);
    return index < 0 ? [] : [(index + 1) % 7];
  });

const WEEK = '(?:周|星期|礼拜)';
const DAYS = `[一二三四五六日天](?:[、和跟及]?${WEEK}?[一二三四五六日天])*`;

const readers: readonly [RegExp, (match: readonly string[]) => Reading | undefined][] = [
  [/每个?工作日|工作日每天/, () => weekly([1, 2, 3, 4, 5])],
  [new RegExp(`每个?${WEEK}末`), () => weekly([6, 0])],
  [
    new RegExp(`(?:每两个?|每隔一个?|隔)${WEEK}的?${WEEK}?(${DAYS})`),
    ([, days = '']) => weekly(weekdaysIn(days), 2),
  ],
  [new RegExp(`每个?${WEEK}(?:的${WEEK})?(${DAYS})`), ([, days = '']) => weekly(weekdaysIn(days))],
  [
    new RegExp(`每个?月(?:的)?(${NUMBER}(?:[日号]?[、和]${NUMBER})*)[日号]`),
    ([, list = '']) => {
      const dates = list.split(/[日号]?[、和]/).map(readNumber);
      const isOnRule = (date: DateKey) => dates.includes(dayOfMonth(date));
      return dates.every((date) => date >= 1 && date <= 31)
        ? [{ frequency: 'monthly', on: { kind: 'dates', dates } }, isOnRule]
        : undefined;
    },
  ],
  [
    new RegExp(`每年(?:的)?(${NUMBER})月(${NUMBER})[日号]?`),
    ([, month = '', date = '']) => [
      { frequency: 'yearly' },
      (key) => Number(key.slice(5, 7)) === readNumber(month) && dayOfMonth(key) === readNumber(date),
    ],
  ],
  [
    new RegExp(`每隔?(${NUMBER})天`),
    ([text = '', count = '']) => {
      const interval = readNumber(count) + (text.includes('隔') ? 1 : 0);
      return [{ frequency: 'daily', interval }, () => true];
    },
  ],
  [/每天|每日|(?<![今明后昨前])天天(?!气)/, () => [{ frequency: 'daily' }, () => true]],
  [/每个?月/, () => [{ frequency: 'monthly' }, () => true]],
  [new RegExp(`每个?${WEEK}`), () => [{ frequency: 'weekly' }, () => true]],
  [/每年/, () => [{ frequency: 'yearly' }, () => true]],
];

/** Two years hold a day of every rule but that of 29 February. */
const LONGEST_SEARCH = 4 * 366 + 1;

/** How something repeats, as in "每周二和周四" or "每月15号". */
export function findRepeat(text: string): RepeatMatch | undefined {
  for (const [pattern, read] of readers) {
    const match = pattern.exec(text);
    const reading = match && read(match);
    if (!reading) continue;
    const [repeat, isOnRule] = reading;
    const firstFrom = (date: DateKey): DateKey => {
      for (let days = 0; days < LONGEST_SEARCH; days++) {
        const day = addDays(date, days);
        if (isOnRule(day)) return day;
      }
      return date;
    };
    return { index: match.index, length: match[0].length, repeat, firstFrom };
  }
  return undefined;
}
