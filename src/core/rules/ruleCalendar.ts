import { weekdayOfDay } from '../clock/calendarMonths';
import { dayKey, dayNumber } from '../clock/dateKeys';
import { compareText } from '../compareText';
import type { DateKey, RepeatInstance, RepeatRule, SchedulePattern, TimeSlot, Timing } from '../types';
import { scheduleKey, withinRepeatWindow } from './occurrenceKeys';
import { NO_DAY, type RecurrenceDays, recurrenceDays } from './recurrenceDays';

/**
 * A rule prepared for many questions; days are day numbers. All instances in a range of days:
 *
 *     const calendar = ruleCalendar(item.date, item.repeat);
 *     for (let day = calendar.nextDay(from, to); day <= to; day = calendar.nextDay(day + 1, to)) {
 *       for (const instance of calendar.instancesOn(day, item)) …
 *     }
 */
export interface RuleCalendar {
  /** No instance lies before the first or after the last day: start, ending, count and window are in them. */
  first: number;
  last: number;
  /** The first day from `from` to `to`, both included, that the rule falls on; `Infinity` when there is none. */
  nextDay(from: number, to: number): number;
  /**
   * The instances on a day by start minute, then key. The timing is that of a simple rule's instances; it can be
   * left out where only the days matter.
   * On the days where a window begins or ends there can be none although the rule falls on them.
   */
  instancesOn(day: number, timing?: Timing): RepeatInstance[];
  /** How many instances the series has up to a day, whatever its ending, count and window. */
  countUntil(day: number): number;
}

/** The last day that has a date key. */
export const LAST_DAY = dayNumber('9999-12-31');

const ANY_TIME: Timing = { startMinute: 0, duration: 1 };

interface RulePart {
  days: RecurrenceDays;
  /** Instances on each of the days. */
  size: number;
  pattern?: SchedulePattern;
}

interface PatternSlot {
  days: RecurrenceDays;
  patternId: string;
  slot: TimeSlot;
}

const countParts = (parts: readonly RulePart[], day: number): number => {
  let count = 0;
  for (const { days, size } of parts) count += days.countUntil(day) * size;
  return count;
};

/** The day of a series' n-th instance, or `NO_DAY` when it has fewer. */
function dayOfInstance(parts: readonly RulePart[], start: number, position: number): number {
  let before = start - 1;
  let day = start;
  while (countParts(parts, day) < position) {
    if (day === LAST_DAY) return NO_DAY;
    const step = day - before;
    before = day;
    day = Math.min(day + step * 2, LAST_DAY);
  }
  while (day - before > 1) {
    const middle = Math.floor((before + day) / 2);
    if (countParts(parts, middle) < position) before = middle;
    else day = middle;
  }
  return day;
}

const slotsInOrder = (parts: readonly RulePart[]): PatternSlot[] =>
  parts
    .flatMap(({ days, pattern }) =>
      pattern ? pattern.times.map((slot) => ({ days, patternId: pattern.id, slot })) : [],
    )
    .sort(
      (a, b) =>
        a.slot.startMinute - b.slot.startMinute ||
        compareText(scheduleKey(a.patternId, a.slot.id, ''), scheduleKey(b.patternId, b.slot.id, '')),
    );

function slotInstances(slots: readonly PatternSlot[], day: number): RepeatInstance[] {
  const falling = slots.filter(({ days }) => days.has(day));
  if (falling.length === 0) return [];
  const date = dayKey(day);
  return falling.map(({ patternId, slot: { id: slotId, startMinute, duration } }) => {
    return { date, key: scheduleKey(patternId, slotId, date), patternId, slotId, startMinute, duration };
  });
}

/** The time that a weekly rule sets for the day's weekday, else the given one. */
export function timingOn(rule: RepeatRule, day: number, timing: Timing): Timing {
  const times = rule.frequency === 'weekly' ? rule.weekdayTimes : undefined;
  const { startMinute, duration } = times?.find(({ weekday }) => weekday === weekdayOfDay(day)) ?? timing;
  return { startMinute, duration };
}

function prepareCalendar(startDate: DateKey, rule: RepeatRule): RuleCalendar {
  const { patterns, count, until, windowStart, windowEnd } = rule;
  const start = dayNumber(startDate);
  const parts: RulePart[] = patterns
    ? patterns.map((pattern) => ({
        days: recurrenceDays(start, pattern.recurrence),
        size: pattern.times.length,
        pattern,
      }))
    : [{ days: recurrenceDays(start, rule), size: 1 }];
  const slots = slotsInOrder(parts);

  const opens = windowStart && dayNumber(windowStart.date);
  const closes = windowEnd && dayNumber(windowEnd.date);
  const lastCounted = count === undefined ? NO_DAY : dayOfInstance(parts, start, count);
  const first = Math.max(start, opens ?? start);
  const last = Math.min(closes ?? LAST_DAY, lastCounted, until === undefined ? LAST_DAY : dayNumber(until));

  const uncutInstances = (day: number, timing: Timing): RepeatInstance[] => {
    if (patterns) return slotInstances(slots, day);
    if (!parts.some(({ days }) => days.has(day))) return [];
    const date = dayKey(day);
    return [{ date, key: date, ...timingOn(rule, day, timing) }];
  };

  return {
    first,
    last,
    nextDay: (from, to) => {
      const earliest = Math.max(from, first);
      const latest = Math.min(to, last);
      let next = NO_DAY;
      for (const { days } of parts) next = Math.min(next, days.next(earliest, Math.min(latest, next)));
      return next;
    },
    instancesOn: (day, timing = ANY_TIME) => {
      if (day < first || day > last) return [];
      let instances = uncutInstances(day, timing);
      if (count !== undefined && day === lastCounted) {
        instances = instances.slice(0, count - countParts(parts, day - 1));
      }
      return day === opens || day === closes
        ? instances.filter(({ key }) => withinRepeatWindow(rule, key))
        : instances;
    },
    countUntil: (day) => countParts(parts, day),
  };
}

const calendars = new WeakMap<RepeatRule, { startDate: DateKey; calendar: RuleCalendar }>();

/** The calendar of a rule from its start date. It is kept with the rule, since records are never altered. */
export function ruleCalendar(startDate: DateKey, rule: RepeatRule): RuleCalendar {
  const known = calendars.get(rule);
  if (known?.startDate === startDate) return known.calendar;
  const calendar = prepareCalendar(startDate, rule);
  calendars.set(rule, { startDate, calendar });
  return calendar;
}
