import { clockMinutes } from '../clock/zoneClock';
import type { Occurrence, ScheduleItem } from '../types';

/**
 * An item's record with every member that its occurrences have, to be copied and filled in for each of them:
 * engines copy a finished record many times faster than they add a dozen members to one.
 */
export function blankOccurrence(
  item: ScheduleItem,
  zone: string | undefined,
  hasInstant: boolean,
): Occurrence {
  const { id, date, repeat } = item;
  const blank: Occurrence = {
    ...item,
    actualDate: date,
    occurrenceDate: date,
    occurrenceKey: date,
    occurrenceId: id,
    displayDate: date,
    displayContinued: false,
    displayStartMinute: 0,
    displayDuration: 0,
  };
  if (zone !== undefined) blank.timeZone = zone;
  if (repeat.patterns) {
    blank.patternId = '';
    blank.slotId = '';
  }
  if (hasInstant) blank.startInstant = 0;
  return blank;
}

/**
 * An occurrence as its first day shows it, with what its later days need. Placements are shared, never
 * altered.
 */
export interface Placement {
  occurrence: Occurrence;
  /** The day on which it begins, as a day number. */
  day: number;
  /** Its end in minutes from the start of that day; past midnight it runs into later days. */
  end: number;
  /** Whether the clock skips its start on that day, so that it has no instant. */
  missing: boolean;
}

/** The occurrences of one item, by the day on which they begin on the item's own clock. */
export interface ItemOccurrences {
  /** The zone of that clock; none when neither the item nor the viewer has one. */
  zone: string | undefined;
  /** None begins before the first or after the last day, or runs beyond `reach` days after its own. */
  first: number;
  last: number;
  reach: number;
  /** The first day from `from` to `to` on which one may begin; `Infinity` when there is none. */
  next(from: number, to: number): number;
  startingOn(day: number): readonly Placement[];
}

const MOST_DAYS = 512;

/** Keeps the answers for some hundred days; the views ask for neighbouring days again and again. */
export function keptByDay<T>(find: (day: number) => T): (day: number) => T {
  const known = new Map<number, T>();
  return (day) => {
    let found = known.get(day);
    if (found === undefined) {
      found = find(day);
      if (known.size >= MOST_DAYS) known.clear();
      known.set(day, found);
    }
    return found;
  };
}

/** Widens `next` by the days to which single occurrences were moved. */
export const nextOrMoved =
  (next: ItemOccurrences['next'], moved: ReadonlyMap<number, unknown>): ItemOccurrences['next'] =>
  (from, to) => {
    const day = next(from, to);
    if (moved.size === 0) return day;
    for (let other = from; other < day && other <= to; other++) if (moved.has(other)) return other;
    return day;
  };

/** The end of what begins at a minute of a zone's clock. In a repeated hour the clock can't tell it. */
export function clockEnd(start: number, instant: number, duration: number, zone: string): number {
  const end = clockMinutes(instant + duration * 60_000, zone);
  return end > start ? end : start + duration;
}
