import { monthStart } from '../clock/calendarMonths';
import { addDays, dayDifference, dayKey } from '../clock/dateKeys';
import { zonedClock } from '../clock/zonedTime';
import { compareText } from '../compareText';
import { calendarText, formatCalendarNumber } from '../texts/calendarText';
import type { DateKey, DayUnit, MatterDay } from '../types';

/** The time between two dates: years, months of the year and days, and all months together. */
export interface CalendarAge {
  years: number;
  months: number;
  days: number;
  totalMonths: number;
}

export interface DayCountResult {
  /** The distance in days, never negative. */
  days: number;
  direction: 'upcoming' | 'passed';
  label: string;
}

export interface MatterDayCount extends DayCountResult {
  /** The date counted to or from. */
  date: DateKey;
  age: CalendarAge;
  /** Whether the value has several parts, such as weeks and days. */
  compound: boolean;
  value: string;
}

export interface DayMilestone {
  label: string;
  date: DateKey;
  /** Days from today to the date; negative when it passed. */
  remaining: number;
  progress: number;
}

/** In the order in which they are offered. */
export const dayOrders = ['nearest', 'date-asc', 'date-desc', 'name-asc', 'name-desc'] as const;
export type DayOrder = (typeof dayOrders)[number];

type DirectionWord = 'toGo' | 'since' | 'ago';
type PartUnit = 'year' | 'month' | 'week' | 'day';

const monthIndex = (key: DateKey): number => Number(key.slice(0, 4)) * 12 + Number(key.slice(5, 7)) - 1;

/** A date moved by months; a day that the month lacks becomes its last. */
function addMonths(key: DateKey, months: number): DateKey {
  const month = monthIndex(key) + months;
  return dayKey(Math.min(monthStart(month) + Number(key.slice(8)), monthStart(month + 1)) - 1);
}

/** The first date on or after today on which a day repeats; of one that doesn't, its own date. */
function nextAnniversary({ repeat = 'none', targetDate }: MatterDay, today: DateKey): DateKey {
  if (repeat === 'none' || today <= targetDate) return targetDate;
  const step = repeat === 'yearly' ? 12 : 1;
  const months = Math.floor((monthIndex(today) - monthIndex(targetDate)) / step) * step;
  const candidate = addMonths(targetDate, months);
  return candidate < today ? addMonths(targetDate, months + step) : candidate;
}

/** The date that a day counts to or from today: of a repeating countdown the next anniversary. */
export const matterDayDate = (day: MatterDay, today: DateKey): DateKey =>
  day.count === 'since' ? day.targetDate : nextAnniversary(day, today);

/** The time between two dates in either order. */
export function calendarAge(first: DateKey, second: DateKey): CalendarAge {
  const [from, to] = first <= second ? [first, second] : [second, first];
  const months = monthIndex(to) - monthIndex(from);
  const totalMonths = addMonths(from, months) > to ? months - 1 : months;
  return {
    years: Math.floor(totalMonths / 12),
    months: totalMonths % 12,
    days: dayDifference(addMonths(from, totalMonths), to),
    totalMonths,
  };
}

function directionWord(distance: number, count: MatterDay['count']): DirectionWord {
  if (distance > 0) return 'toGo';
  return count === 'since' ? 'since' : 'ago';
}

const countLabel = (word: DirectionWord, unit: PartUnit, amount: number): string =>
  calendarText(`core.days.label.${word}`, { unit, amount });

/** How far a date is from today. */
export function dayCount(target: DateKey, today: DateKey, count: MatterDay['count'] = 'to'): DayCountResult {
  const distance = dayDifference(today, target);
  const days = Math.abs(distance);
  return {
    days,
    direction: distance < 0 ? 'passed' : 'upcoming',
    label:
      days === 0
        ? calendarText('core.days.label.today')
        : countLabel(directionWord(distance, count), 'day', days),
  };
}

/** How far a date is from the day of an instant in a zone. */
export const dayCountAt = (
  target: DateKey,
  instant: number,
  zone: string,
  count: MatterDay['count'] = 'to',
): DayCountResult => dayCount(target, zonedClock(instant, zone).date, count);

interface CountPart {
  unit: PartUnit;
  amount: number;
}

function countParts(
  unit: DayUnit,
  days: number,
  { years, months, days: restDays }: CalendarAge,
): CountPart[] {
  if (unit === 'weeks') {
    return [
      { unit: 'week', amount: Math.floor(days / 7) },
      { unit: 'day', amount: days % 7 },
    ];
  }
  if (unit === 'months' || unit === 'ymd') {
    return [
      { unit: 'year', amount: years },
      { unit: 'month', amount: months },
      { unit: 'day', amount: restDays },
    ];
  }
  return [{ unit: 'day', amount: days }];
}

/** What a day counts today, with its texts. */
export function matterDayCount(
  day: MatterDay,
  today: DateKey,
  unit: DayUnit = day.unit ?? 'days',
): MatterDayCount {
  const date = matterDayDate(day, today);
  const plain = dayCount(date, today, day.count);
  const age = calendarAge(date, today);
  const word = directionWord(dayDifference(today, date), day.count);
  const parts = countParts(unit, plain.days, age).filter(({ amount }) => amount > 0);
  const main = parts[0] ?? { unit: 'day', amount: 0 };
  const compound = parts.length > 1;
  const counted = { ...plain, date, age, compound };
  if (plain.days === 0) return { ...counted, value: calendarText('core.days.value.today'), label: '' };
  if (!compound) {
    return {
      ...counted,
      value: formatCalendarNumber(main.amount),
      label: countLabel(word, main.unit, main.amount),
    };
  }
  return {
    ...counted,
    value: parts
      .map(({ unit, amount }) => calendarText('core.days.value.part', { unit, amount }))
      .reduce((first, second) => calendarText('core.days.value.partJoin', { first, second })),
    label: calendarText('core.days.label.compound', { direction: word }),
  };
}

const titleCollators = new Map<string, Intl.Collator>();

function titleCollator(locale: string): Intl.Collator {
  let collator = titleCollators.get(locale);
  if (!collator) {
    collator = new Intl.Collator(locale, { numeric: true, sensitivity: 'base' });
    titleCollators.set(locale, collator);
  }
  return collator;
}

/** A sorted copy of the list: pinned days first, then by the order, the oldest first among equals. */
export function sortMatterDays(
  days: readonly MatterDay[],
  today: DateKey,
  order: DayOrder = 'nearest',
  locale = 'zh-Hans',
): MatterDay[] {
  const entries = days.map((day) => {
    const date = matterDayDate(day, today);
    return { day, date, distance: dayDifference(today, date) };
  });
  type Entry = (typeof entries)[number];
  const byDate = (a: Entry, b: Entry): number => compareText(a.date, b.date);
  const byName = (a: Entry, b: Entry): number => titleCollator(locale).compare(a.day.title, b.day.title);
  const comparisons: Record<DayOrder, (a: Entry, b: Entry) => number> = {
    nearest: (a, b) => Math.abs(a.distance) - Math.abs(b.distance) || b.distance - a.distance,
    'date-asc': byDate,
    'date-desc': (a, b) => byDate(b, a),
    'name-asc': byName,
    'name-desc': (a, b) => byName(b, a),
  };
  return entries
    .sort(
      (a, b) =>
        Number(b.day.pinned) - Number(a.day.pinned) ||
        comparisons[order](a, b) ||
        compareText(a.day.createdAt, b.day.createdAt) ||
        compareText(a.day.id, b.day.id),
    )
    .map(({ day }) => day);
}

/** The days that fall on a date, whether they count up or down. */
export const matterDaysOnDate = (days: readonly MatterDay[], date: DateKey): MatterDay[] =>
  days.filter((day) => !day.archived && day.targetDate <= date && nextAnniversary(day, date) === date);

/** The marks of a day that counts up: the last and next thousand days and full year. */
export function matterDayMilestones(day: MatterDay, today: DateKey): DayMilestone[] {
  const { count, targetDate } = day;
  if (count !== 'since' || targetDate > today) return [];
  const elapsed = dayDifference(targetDate, today);
  const { years } = calendarAge(targetDate, today);
  const thousands = Math.floor(elapsed / 1000) * 1000;
  const dayMarks = [thousands, thousands + 1000]
    .filter((mark) => mark > 0)
    .map((mark) => ({ kind: 'days' as const, count: mark, date: addDays(targetDate, mark) }));
  const yearMarks = [years, years + 1]
    .filter((mark) => mark > 0)
    .map((mark) => ({ kind: 'years' as const, count: mark, date: addMonths(targetDate, mark * 12) }));
  return [...dayMarks, ...yearMarks]
    .map(({ kind, count: mark, date }) => ({
      label: calendarText(`core.days.milestone.${kind}`, { count: mark }),
      date,
      remaining: dayDifference(today, date),
      progress: Math.min(1, elapsed / Math.max(1, dayDifference(targetDate, date))),
    }))
    .sort((a, b) => Number(a.remaining < 0) - Number(b.remaining < 0) || a.remaining - b.remaining);
}
