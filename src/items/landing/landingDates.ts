import {
  addDays,
  DAY_MINUTES,
  type DateKey,
  nextRepeatInstances,
  occurrenceKeyDate,
  type RepeatInstance,
  type ScheduleItem,
} from '@/core';
import type { LandingChanges } from './landingChanges';

/** How far before its end a finished series is searched, span by span, for its last instances. */
const SPANS_BEFORE_END = [14, 62, 366, 3660];
const NEXT = 8;
const LAST = 4;
const MOST = 512;

/** The whole days by which a linked reminder comes before its event. */
const reminderDays = ({ reminderOffsetMinutes = 0 }: ScheduleItem): number =>
  Math.trunc(reminderOffsetMinutes / DAY_MINUTES);

function instancesNear(source: ScheduleItem, from: DateKey): RepeatInstance[] {
  const { date, repeat } = source;
  const next = nextRepeatInstances(date, repeat, source, from, NEXT);
  if (next.length > 0) return next;
  const [end] = [repeat.until, repeat.windowEnd?.date].filter((day) => day !== undefined).sort();
  if (end !== undefined) {
    for (const span of SPANS_BEFORE_END) {
      const last = nextRepeatInstances(date, repeat, source, addDays(end, -span), MOST).slice(-LAST);
      if (last.length > 0) return last;
    }
  }
  return repeat.count === undefined
    ? []
    : nextRepeatInstances(date, repeat, source, date, repeat.count).slice(-LAST);
}

/** Dates near the given one on which a repeating item may show; its source is the item whose rule it follows. */
function repeatDatesNear(item: ScheduleItem, source: ScheduleItem, from: DateKey): DateKey[] {
  if (source.repeat.frequency === 'none' && !source.repeat.patterns) return [];
  return instancesNear(source, from).flatMap(({ date }) => [date, addDays(date, -reminderDays(item))]);
}

function datesOf(item: ScheduleItem, source: ScheduleItem, from: DateKey): DateKey[] {
  const moved = Object.entries(item.exceptions ?? {}).flatMap(([key, { patch }]) => [
    occurrenceKeyDate(key),
    ...(patch?.date ? [patch.date] : []),
  ]);
  const { windowStart, windowEnd } = item.repeat;
  const bounds = [windowStart, windowEnd].flatMap((bound) => (bound ? [bound.date] : []));
  return [item.date, ...moved, ...bounds, ...repeatDatesNear(item, source, from)];
}

/** The dates on which a change may show, from the next ones after the given date on. */
export function landingDates(
  changes: LandingChanges,
  from: DateKey,
  items: readonly ScheduleItem[] = [],
): DateKey[] {
  const known = new Map(items.map((item) => [item.id, item]));
  const sourceOf = (item: ScheduleItem): ScheduleItem => {
    if (!item.linkedEventId) return item;
    const change = changes.get(item.linkedEventId);
    return change?.after ?? change?.before ?? known.get(item.linkedEventId) ?? item;
  };
  const dates = new Set<DateKey>();
  for (const { before, after } of changes.values()) {
    for (const item of [before, after]) {
      if (!item) continue;
      for (const date of datesOf(item, sourceOf(item), from)) {
        for (const shift of [-1, 0, 1]) dates.add(addDays(date, shift));
      }
    }
  }
  return [...dates].sort();
}
