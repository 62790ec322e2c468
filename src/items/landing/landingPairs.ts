import { displayOccurrencesForDate, type Occurrence, type ScheduleItem } from '@/core';
import type { LandingChanges } from './landingChanges';

/** An occurrence on one of the days that are compared. */
export interface LandingEntry {
  day: number;
  occurrence: Occurrence;
}

/** What an occurrence was and what it became; never both null. */
export interface LandingPair {
  before: LandingEntry | null;
  after: LandingEntry | null;
}

/** The display occurrences on each of the dates. */
export const entriesOn = (
  schedule: readonly ScheduleItem[],
  dates: readonly string[],
  zone: string,
): LandingEntry[] =>
  dates.flatMap((date, day) =>
    displayOccurrencesForDate(schedule, date, zone).map((occurrence) => ({ day, occurrence })),
  );

/** Keeps the parts of an occurrence that runs past midnight apart. */
export const entryKey = ({ occurrenceId, displayContinued, displayDate }: Occurrence): string =>
  displayContinued ? `${occurrenceId}|${displayDate}` : occurrenceId;

const seriesKey = ({ seriesRootId, id, itemType, occurrenceDate }: Occurrence): string =>
  [seriesRootId || id, itemType, occurrenceDate].join('|');

const placeOf = (occurrence: Occurrence): string => {
  const { allDay, displayDate, displayStartMinute, displayDuration } = occurrence;
  return allDay ? `${displayDate}|all-day` : [displayDate, displayStartMinute, displayDuration].join('|');
};

const groupBy = (
  entries: readonly LandingEntry[],
  keyOf: (occurrence: Occurrence) => string,
): Map<string, LandingEntry[]> => {
  const groups = new Map<string, LandingEntry[]>();
  for (const entry of entries) {
    const key = keyOf(entry.occurrence);
    const group = groups.get(key);
    if (group) group.push(entry);
    else groups.set(key, [entry]);
  }
  return groups;
};

const startsOfItem = (entries: readonly LandingEntry[]): Map<string, LandingEntry[]> =>
  groupBy(
    entries.filter(({ occurrence }) => !occurrence.displayContinued),
    ({ id }) => id,
  );

/**
 * Finds out which occurrence became which: first by its own key; then by its place in its series, as after a
 * split; then by its item, as after a one-off item was moved to another day.
 */
export function pairEntries(before: readonly LandingEntry[], after: readonly LandingEntry[]): LandingPair[] {
  const taken = new Set<LandingEntry>();
  const pairs: LandingPair[] = [];
  const isFree = (entry: LandingEntry): boolean => !taken.has(entry);
  const pass = (
    entries: readonly LandingEntry[],
    successorOf: (entry: LandingEntry) => LandingEntry | undefined,
  ): LandingEntry[] =>
    entries.filter((entry) => {
      const successor = successorOf(entry);
      if (!successor) return true;
      taken.add(successor);
      pairs.push({ before: entry, after: successor });
      return false;
    });

  const byKey = new Map(after.map((entry) => [entryKey(entry.occurrence), entry]));
  const unkeyed = pass(before, ({ occurrence }) => {
    const same = byKey.get(entryKey(occurrence));
    return same && isFree(same) ? same : undefined;
  });

  const bySeries = groupBy(after, seriesKey);
  const unplaced = pass(unkeyed, ({ occurrence }) => bySeries.get(seriesKey(occurrence))?.find(isFree));

  const waiting = startsOfItem(unplaced);
  const startsAfter = startsOfItem(after);
  for (const entry of unplaced) {
    const { id, displayContinued } = entry.occurrence;
    const free = startsAfter.get(id)?.filter(isFree) ?? [];
    const isOnlyOne = !displayContinued && waiting.get(id)?.length === 1 && free.length === 1;
    const successor = isOnlyOne ? (free[0] ?? null) : null;
    if (successor) taken.add(successor);
    pairs.push({ before: entry, after: successor });
  }
  return [...pairs, ...after.filter(isFree).map((entry) => ({ before: null, after: entry }))];
}

/** The occurrence that a pair stands for: what it became, or what it was. */
export const pairOccurrence = ({ before, after }: LandingPair): Occurrence | undefined =>
  (after ?? before)?.occurrence;

/** The pairs whose occurrence belongs to a changed item and came, went or has another place. */
export function movedPairs(pairs: readonly LandingPair[], changes: LandingChanges): LandingPair[] {
  const isChanged = (entry: LandingEntry | null): boolean =>
    entry !== null && (changes.has(entry.occurrence.id) || changes.has(entry.occurrence.linkedEventId ?? ''));
  return pairs.filter(({ before, after }) => {
    if (!isChanged(after) && !isChanged(before)) return false;
    return !before || !after || placeOf(before.occurrence) !== placeOf(after.occurrence);
  });
}

/** How many items the pairs belong to; a linked reminder counts as its event. */
export function changeCount(pairs: readonly LandingPair[], changes: LandingChanges): number {
  const owners = pairs.map((pair) => {
    const occurrence = pairOccurrence(pair);
    const linked = occurrence?.linkedEventId;
    return linked && changes.has(linked) ? linked : occurrence?.id;
  });
  return new Set(owners).size;
}
