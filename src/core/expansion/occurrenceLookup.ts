import { dayDifference, dayNumber, isDateKey } from '../clock/dateKeys';
import { compareText } from '../compareText';
import { occurrenceKeyDate, shiftOccurrenceKey } from '../rules/occurrenceKeys';
import type { DateKey, Occurrence, OccurrenceKey, ScheduleItem } from '../types';
import { compareOccurrences } from './occurrenceOrder';
import type { ItemOccurrences } from './placements';
import { type ScheduleDays, scheduleDays } from './scheduleDays';
import { APART, placeFor } from './viewerClock';

type Schedule = readonly ScheduleItem[];

/** A linked reminder can begin a week before its event, and clocks may add days. */
const REACH = 9;

/** The day on which, or near which, the occurrence of a key begins. */
function expectedDay(schedule: ScheduleDays, item: ScheduleItem, key: OccurrenceKey): number {
  const dateOf = ({ exceptions }: ScheduleItem, ownKey: OccurrenceKey): DateKey =>
    exceptions?.[ownKey]?.patch?.date ?? occurrenceKeyDate(ownKey);
  const event = schedule.eventOf(item);
  if (!event || item.exceptions?.[key]?.patch?.date) return dayNumber(dateOf(item, key));
  const days = dayDifference(event.date, item.date);
  return dayNumber(dateOf(event, shiftOccurrenceKey(key, -days))) + days;
}

const inOrder = (a: Occurrence, b: Occurrence): number =>
  compareText(a.displayDate, b.displayDate) || compareOccurrences(a, b);

/** What begins on a day of an item's own clock, as the viewer sees it, in order. */
function beginningOn(item: ItemOccurrences, day: number, zone: string): Occurrence[] {
  const { zone: ownZone } = item;
  const isElsewhere = zone !== '' && ownZone !== undefined && ownZone !== zone;
  return item
    .startingOn(day)
    .flatMap((placement) => {
      if (placement.missing) return [];
      return (isElsewhere ? placeFor(zone, ownZone, placement) : placement)?.occurrence ?? [];
    })
    .sort(inOrder);
}

/**
 * The occurrence of an item that a key names, on the day on which the viewer sees it begin, wherever it was moved;
 * undefined when it is gone.
 */
export function occurrenceByKey(
  items: Schedule,
  itemId: string,
  key: OccurrenceKey,
  zone: string,
): Occurrence | undefined {
  const schedule = scheduleDays(items);
  const item = items.find(({ id }) => id === itemId);
  const occurrences = schedule.occurrences(zone || undefined).get(itemId);
  if (!item || !occurrences || !isDateKey(occurrenceKeyDate(key))) return undefined;
  const expected = expectedDay(schedule, item, key);
  for (let distance = 0; distance <= REACH; distance++) {
    for (const day of new Set([expected + distance, expected - distance])) {
      const found = beginningOn(occurrences, day, zone).find(({ occurrenceKey }) => occurrenceKey === key);
      if (found) return found;
    }
  }
  return undefined;
}

const FIRST_SPAN = 14;

/** The occurrence of an item to show for a date: the first that begins on or after it, else the latest one. */
export function occurrenceNear(
  items: Schedule,
  itemId: string,
  date: DateKey,
  zone: string,
): Occurrence | undefined {
  const occurrences = scheduleDays(items)
    .occurrences(zone || undefined)
    .get(itemId);
  if (!occurrences) return undefined;
  const { first, last } = occurrences;
  const asked = dayNumber(date);
  const latest = Math.min(last, asked + APART);

  let day = occurrences.next(Math.max(first, asked - APART), last);
  while (day <= last) {
    const found = beginningOn(occurrences, day, zone).find(({ displayDate }) => displayDate >= date);
    if (found) return found;
    day = occurrences.next(day + 1, last);
  }
  for (let end = latest, span = FIRST_SPAN; end >= first; end -= span, span *= 4) {
    const earlier: Occurrence[] = [];
    for (
      day = occurrences.next(Math.max(first, end - span + 1), end);
      day <= end;
      day = occurrences.next(day + 1, end)
    ) {
      earlier.push(...beginningOn(occurrences, day, zone));
    }
    const found = earlier.at(-1);
    if (found) return found;
  }
  return undefined;
}
