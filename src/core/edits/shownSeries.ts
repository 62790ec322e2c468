import { dayNumber } from '../clock/dateKeys';
import { occurrenceKeyDate, withinRepeatWindow, withoutWindow } from '../rules/occurrenceKeys';
import { LAST_DAY, ruleCalendar } from '../rules/ruleCalendar';
import { firstInstance, nextRepeatInstances, repeatInstancesOn } from '../rules/schedulePatterns';
import type { OccurrenceKey, RepeatInstance, ScheduleItem, Timing } from '../types';
import type { Series } from './movedSeries';

/** The occurrence from which on a series is edited. */
export interface SeriesStart {
  stored: ScheduleItem;
  chosen: RepeatInstance;
  /** Of the same day, what the edit leaves alone. */
  earlierKeys: readonly OccurrenceKey[];
  /** The item is edited as a whole: its date says when it begins, and needs no occurrence. */
  isWhole?: boolean;
}

/** A part of a series as a whole: it begins with the first occurrence that earlier parts have left to it. */
export function wholePart(stored: ScheduleItem): SeriesStart | null {
  if (!stored.repeat.windowStart) return null;
  const chosen = firstInstance(stored);
  return chosen ? { stored, chosen, earlierKeys: [], isWhole: true } : null;
}

/** How many occurrences a counted series still has from its start on; none where another part of it takes over before. */
export function countLeft({ stored, chosen, earlierKeys }: SeriesStart): number | undefined {
  const { date, repeat } = stored;
  if (repeat.count === undefined) return undefined;
  const { windowEnd, ...uncut } = repeat;
  const calendar = ruleCalendar(date, uncut);
  const isCut =
    windowEnd &&
    (dayNumber(windowEnd.date) < calendar.last ||
      calendar.instancesOn(calendar.last).some(({ key }) => !withinRepeatWindow({ windowEnd }, key)));
  if (isCut) return undefined;
  const day = dayNumber(chosen.date);
  const today = calendar.instancesOn(day).filter(({ key }) => !earlierKeys.includes(key));
  return today.length + Math.max(0, repeat.count - calendar.countUntil(day));
}

/**
 * A series as a form shows it: from one of its occurrences on, or as a whole. "5 times" are five from there; an earlier
 * part of a split series is not told.
 */
export function shownSeries(stored: ScheduleItem, key?: OccurrenceKey): Series & Timing {
  const { date, repeat } = stored;
  const own = key
    ? repeatInstancesOn(date, repeat, stored, occurrenceKeyDate(key))
    : nextRepeatInstances(date, repeat, stored, date, 1);
  const index = key ? own.findIndex((each) => each.key === key) : 0;
  const chosen = own[index];
  const { count: _, ...rule } = withoutWindow(repeat);
  const earlierKeys = own.slice(0, index).map((each) => each.key);
  const count = chosen && countLeft({ stored, chosen, earlierKeys });
  const { startMinute, duration } = chosen ?? stored;
  return {
    date: chosen && (key || repeat.windowStart) ? chosen.date : date,
    repeat: count === undefined ? rule : { ...rule, count },
    startMinute,
    duration,
  };
}

/** How many occurrences an item has, without what other parts of its series have; null when it has no end. */
export function occurrenceCount({ date, repeat }: Series): number | null {
  const { first, last, nextDay, instancesOn, countUntil } = ruleCalendar(date, repeat);
  if (last >= LAST_DAY) return null;
  const begin = nextDay(first, last);
  if (begin > last) return 0;
  const ends = begin === last ? [last] : [begin, last];
  const atEnds = ends.reduce((count, day) => count + instancesOn(day).length, 0);
  return begin === last ? atEnds : atEnds + countUntil(last - 1) - countUntil(begin);
}
