import { addDays, type DateKey, type RepeatRule } from '@/core';
import { findDuration, findLead, findPart, findTime, type PartMatch, RANGE } from './clockTimes';
import { type DateMatch, type DateRange, findDate, type Lean } from './dates';
import { NUMBER, readSpan, SPAN } from './numbers';
import { findRepeat } from './repeats';

export interface Clock {
  today: DateKey;
  minute: number;
}

/** What a text says of time, and what is left of it without that. */
export interface TimeText {
  rest: string;
  dates?: DateRange;
  /** More days that are named in a row, as in "周三和周五". */
  others: DateRange[];
  /** Whether the text itself names the day. */
  isDateSaid: boolean;
  /** Whether it names the first and the last of several days, and not just a week. */
  isFromTo?: boolean;
  startMinute?: number;
  duration?: number;
  /** What was left open and filled in. */
  guessed: ('date' | 'startMinute')[];
  /** A part of the day, where no clock time was said. */
  part?: PartMatch;
  leads: number[];
  repeat?: RepeatRule;
}

const DAY = 1440;

/** Stands where something was cut out, so that what was apart does not grow together. */
export const GAP = '\u2009';

const cut = (text: string, { index, length }: { index: number; length: number }): string =>
  text.slice(0, index) + GAP + text.slice(index + length);

const soonPattern = new RegExp(`(${SPAN})[之以]?后`);

const aboutATime = new RegExp(`(?:大概|大约|差不多)(?=(?:[早中晚上下]+[上午]?)?${NUMBER}[点:])`, 'g');

/** "今晚" and the like are a day and a part of it; "大概3点左右" is three. */
const spelledOut = (text: string): string =>
  text
    .replace(aboutATime, '')
    .replace(/(?<=[点半分刻]|:\d\d)左右/g, '')
    .replace(/([今明昨])([早晚])上?/g, '$1天$2上')
    .replace(/([今明昨])日/g, '$1天');

/** The date that follows another one: "后天" is reckoned from today, "31号" from the date before it. */
function dateAfter(rest: string, { from }: DateRange, today: DateKey): DateMatch | undefined {
  const date = findDate(rest, today, 'future');
  return date?.next ? findDate(rest, from, 'future') : date;
}

const UNTIL = new RegExp(`${GAP}${RANGE}`);
const FROM_TO = new RegExp(`${GAP}${RANGE}${GAP}`);
const IN_A_ROW = new RegExp(`^${GAP}*[、和跟及]?$`);

/** The date that follows another one directly, with what joins them. */
function nextInRow(rest: string, date: DateMatch, today: DateKey): DateMatch | undefined {
  const { index } = date;
  const next = dateAfter(rest, date, today);
  if (!next || next.index <= index || !IN_A_ROW.test(rest.slice(index, next.index))) return undefined;
  return { ...next, index, length: next.index + next.length - index };
}

/** Reads the times of a text. A time without a day is one of those spoken of before. */
export function readTimes(
  text: string,
  { today, minute }: Clock,
  lean: Lean = 'future',
  spokenOf?: DateRange,
): TimeText {
  let rest = spelledOut(text);
  const leads: number[] = [];
  for (let lead = findLead(rest); lead; lead = findLead(rest)) {
    leads.push(lead.minutes);
    rest = cut(rest, lead);
  }
  const soon = soonPattern.exec(rest);
  const minutes = soon ? readSpan(soon[1] ?? '') : 0;
  if (soon && minutes < DAY) {
    const due = minute + minutes;
    const date = addDays(today, Math.floor(due / DAY));
    rest = cut(rest, { index: soon.index, length: soon[0].length });
    return {
      rest,
      dates: on(date),
      others: [],
      isDateSaid: true,
      startMinute: due % DAY,
      guessed: [],
      leads,
    };
  }

  const repeat = findRepeat(rest);
  if (repeat) rest = cut(rest, repeat);
  const date = findDate(rest, today, lean);
  if (date) rest = cut(rest, date);
  const last = date && UNTIL.test(rest) ? dateAfter(rest, date, today) : undefined;
  if (last) rest = cut(rest, last).replace(FROM_TO, GAP);
  const others: DateRange[] = [];
  for (
    let next = date && !last ? nextInRow(rest, date, today) : undefined;
    next;
    next = nextInRow(rest, next, today)
  ) {
    others.push({ from: next.from, to: next.to });
    rest = cut(rest, next);
  }
  const clock = findTime(rest);
  // "早上跑步，6:30" is half past six in the morning.
  const apart = clock && (clock.isOpen || clock.isGuessed) ? findPart(rest) : undefined;
  const time = apart ? findTime(rest, apart) : clock;
  const partName = apart && rest.slice(apart.index, apart.index + apart.length);
  if (time) rest = cut(rest, time);
  if (partName) rest = rest.replace(GAP + partName, GAP);
  const part = time ? undefined : findPart(rest);
  if (part) rest = cut(rest, part);
  const duration = time?.duration === undefined ? findDuration(rest) : undefined;
  if (duration) rest = cut(rest, duration);

  const isOnlyTime = !date && !repeat && Boolean(time ?? part);
  const dates = date ? { from: date.from, to: last?.to ?? date.to } : isOnlyTime ? spokenOf : undefined;
  // "下周一到周五每天" ends on that Friday, "下周每天" on the Sunday.
  const until = last?.to ?? (date && date.from !== date.to ? date.to : undefined);
  const result: TimeText = {
    rest,
    others,
    isDateSaid: Boolean(date ?? repeat),
    ...(last && !repeat && { isFromTo: true }),
    guessed: time?.isGuessed ? ['startMinute'] : [],
    leads,
    ...(part && { part }),
    ...(repeat && { repeat: { ...repeat.repeat, ...(until && { until }) } }),
  };
  if (dates) result.dates = dates;
  if (time) result.startMinute = time.startMinute;
  const length = time?.duration ?? duration?.minutes;
  if (length !== undefined) result.duration = length;
  if (lean === 'past') return { ...result, dates: dates ?? on(today) };
  return settled(result, { today, minute }, time?.isOpen ?? false, repeat?.firstFrom, date?.next);
}

const on = (date: DateKey): DateRange => ({ from: date, to: date });

/** Fills in the day or half of the day that was left open: what is over by now is not meant. */
function settled(
  times: TimeText,
  { today, minute }: Clock,
  isOpen: boolean,
  firstFrom?: (date: DateKey) => DateKey,
  next?: DateRange,
): TimeText {
  const { dates, startMinute, part, guessed } = times;
  if (startMinute !== undefined && startMinute >= DAY) {
    return { ...times, dates: on(addDays(dates?.from ?? today, 1)), startMinute: startMinute - DAY };
  }
  const isOver = startMinute === undefined ? part !== undefined && part.to <= minute : startMinute <= minute;
  if (firstFrom) {
    const first = firstFrom(dates?.from ?? today);
    return { ...times, dates: on(isOver && first === today ? firstFrom(addDays(first, 1)) : first) };
  }
  if ((startMinute === undefined && !part) || (dates && dates.from !== today)) return times;
  if (!isOver) return { ...times, dates: dates ?? on(today) };
  // At four in the afternoon "8点" is eight in the evening.
  if (startMinute !== undefined && isOpen && startMinute + DAY / 2 > minute) {
    return {
      ...times,
      dates: on(today),
      startMinute: startMinute + DAY / 2,
      guessed: [...guessed, 'startMinute'],
    };
  }
  if (dates) return next ? { ...times, dates: next } : times;
  return { ...times, dates: on(addDays(today, 1)), guessed: [...guessed, 'date'] };
}
