import {
  addDays,
  DAY_MINUTES,
  type DateKey,
  dayDifference,
  type Occurrence,
  type ScheduleItem,
  zonedClock,
} from '@/core';
import { changedDates, daysAround, type ItemLookup, ruleDates } from './itemLookup';

/** Compares as text in the order of time. */
export const timeKey = (date: DateKey, minute: number): string =>
  `${date}:${String(minute).padStart(4, '0')}`;

/** Endless rules of which every occurrence was deleted must not be followed for ever. */
const MOST_RULE_DATES = 5000;

/** The first day from today on that shows the item. */
export function nextShownDay(find: ItemLookup, today: DateKey): DateKey | undefined {
  const isShown = (day: DateKey): boolean => find.shownOn(day).length > 0;
  if (isShown(today)) return today;
  const changed = new Set(changedDates(find).flatMap((date) => daysAround(date, find)));
  const moved = [...changed]
    .filter((day) => day > today)
    .sort()
    .find(isShown);

  let examined = 0;
  for (const date of ruleDates(find.owner, addDays(today, -find.after))) {
    for (const day of daysAround(date, find)) {
      if (day <= today) continue;
      if (moved && day >= moved) break;
      if (isShown(day)) return day;
    }
    examined += 1;
    if ((moved && date >= moved) || examined > MOST_RULE_DATES) break;
  }
  return moved;
}

/** The time key of the next showing from today on, earlier today included. */
export function nextShown(find: ItemLookup, today: DateKey): string | undefined {
  const day = nextShownDay(find, today);
  if (!day) return undefined;
  const starts = find.shownOn(day).map(({ displayStartMinute }) => displayStartMinute);
  return timeKey(day, Math.min(...starts));
}

function endKey({ allDay, actualDate, duration, startInstant }: Occurrence, zone: string): string {
  if (allDay || startInstant === undefined) {
    return timeKey(addDays(actualDate, Math.max(0, Math.ceil(duration / DAY_MINUTES) - 1)), DAY_MINUTES);
  }
  const end = zonedClock(startInstant + Math.max(1, duration) * 60_000, zone);
  return timeKey(end.date, end.minute);
}

export interface LastShown {
  endKey: string;
  startDay: DateKey;
}

/** A day by which the rule has ended, where it names one. A split series ends with its window. */
function lastRuleDay({ date, repeat }: ScheduleItem): DateKey | undefined {
  if (repeat.frequency === 'none') return date;
  const { until, windowEnd } = repeat;
  const days = [until, windowEnd?.date].filter((day) => day !== undefined);
  return days.sort()[0];
}

const FIRST_LOOK_BACK = 40;

/** The last showing of what has one. */
export function lastShown(find: ItemLookup, zone: string): LastShown | undefined {
  const { owner } = find;
  const bound = lastRuleDay(owner);
  if (bound === undefined && owner.repeat.count === undefined) return undefined;
  const slots = (owner.repeat.patterns ?? []).flatMap(({ times }) => times);
  const longest = Math.max(owner.duration, ...slots.map(({ duration }) => duration));
  const span = Math.ceil(longest / DAY_MINUTES) + 1;

  let last: LastShown | undefined;
  const visit = (date: DateKey): void => {
    for (const day of daysAround(date, find)) {
      for (const occurrence of find.shownOn(day)) {
        if (occurrence.displayContinued) continue;
        const end = endKey(occurrence, zone);
        last = {
          endKey: last && last.endKey > end ? last.endKey : end,
          startDay: last && last.startDay > day ? last.startDay : day,
        };
      }
    }
  };
  /** Nothing from this date or before can end later than what was found. */
  const isSettledBy = (date: DateKey): boolean => last !== undefined && date < addDays(last.startDay, -span);

  changedDates(find).forEach(visit);
  for (let lookBack = FIRST_LOOK_BACK; ; lookBack *= 4) {
    const earliest = bound === undefined ? owner.date : addDays(bound, -lookBack);
    const from = dayDifference(owner.date, earliest) > 0 ? earliest : owner.date;
    const dates: DateKey[] = [];
    for (const date of ruleDates(owner, from)) {
      if (bound !== undefined && date > bound) break;
      dates.push(date);
    }
    for (const date of dates.reverse()) {
      if (isSettledBy(date)) break;
      visit(date);
    }
    if (from === owner.date || isSettledBy(from)) return last;
  }
}
