import type { DateKey, Occurrence, ScheduleItem } from '@/core';
import { compareAllDayFirst } from './compareShownDays';
import type { LandingChanges } from './landingChanges';
import { landingDates } from './landingDates';
import { changeCount, entriesOn, movedPairs, pairEntries, pairOccurrence } from './landingPairs';

/** The changed occurrence whose day is shown, and how many items change on that day. */
export interface LandingAnchor {
  occurrence: Occurrence;
  count: number;
}

export function landingAnchor(
  before: readonly ScheduleItem[],
  after: readonly ScheduleItem[],
  changes: LandingChanges,
  from: DateKey,
  zone: string,
): LandingAnchor | null {
  const dates = landingDates(changes, from, [...before, ...after]);
  const pairs = pairEntries(entriesOn(before, dates, zone), entriesOn(after, dates, zone));
  const moved = movedPairs(pairs, changes);
  const candidates = moved.flatMap((pair) => pairOccurrence(pair) ?? []).sort(compareAllDayFirst);
  const occurrence = candidates.find(({ displayDate }) => displayDate >= from) ?? candidates.at(-1);
  if (!occurrence) return null;
  const sameDay = moved.filter((pair) => pairOccurrence(pair)?.displayDate === occurrence.displayDate);
  return { occurrence, count: changeCount(sameDay, changes) };
}
