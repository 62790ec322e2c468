import { occurrenceKeyDate, shiftOccurrenceKey } from '../rules/occurrenceKeys';
import type {
  DateKey,
  OccurrenceException,
  OccurrenceExceptions,
  OccurrenceKey,
  RepeatInstance,
  ScheduleItem,
} from '../types';
import { dayOffset, findOccurrence, parentOf, yieldsOccurrence } from './itemFamily';

/**
 * Where a series is cut in two. Its occurrences come from the holder's rule: the event's for a linked reminder,
 * else the stored item's own. Dates and keys are the holder's.
 */
export interface SplitPoint {
  stored: ScheduleItem;
  parent: ScheduleItem | undefined;
  holder: ScheduleItem;
  /** Days from the holder to the stored item. */
  offset: number;
  date: DateKey;
  chosen: RepeatInstance;
  earlierKeys: OccurrenceKey[];
  laterKeys: OccurrenceKey[];
}

/** Finds the place of an occurrence, named by the stored item's own key, at which to cut the series. */
export const splitPointAt = (
  schedule: readonly ScheduleItem[],
  stored: ScheduleItem,
  chosenKey: OccurrenceKey,
): SplitPoint => {
  const parent = parentOf(schedule, stored);
  const holder = parent ?? stored;
  if (holder.repeat.frequency === 'none') throw new Error('Choose a repeating occurrence.');
  const position = findOccurrence(schedule, stored, chosenKey);
  const chosen = position?.instances[position.index];
  if (!position || !chosen) throw new Error('This occurrence no longer exists. Reopen the event.');
  const keys = position.instances.map(({ key }) => key);
  return {
    stored,
    parent,
    holder,
    offset: dayOffset(stored, parent),
    date: chosen.date,
    chosen,
    earlierKeys: keys.slice(0, position.index),
    laterKeys: keys.slice(position.index),
  };
};

/** A change of one occurrence from the split on, under the holder's key. */
export interface LaterChange {
  key: OccurrenceKey;
  exception: OccurrenceException;
}

/** Divides an item's changes of single occurrences; `offset` is the days from the holder to that item. */
export const divideExceptions = (
  { date, laterKeys }: SplitPoint,
  item: ScheduleItem,
  offset: number,
): { earlier: OccurrenceExceptions; later: LaterChange[] } => {
  const earlier: OccurrenceExceptions = {};
  const later: LaterChange[] = [];
  for (const [ownKey, exception] of Object.entries(item.exceptions ?? {})) {
    const key = shiftOccurrenceKey(ownKey, -offset);
    const keyDate = occurrenceKeyDate(key);
    if (keyDate > date || laterKeys.includes(key)) later.push({ key, exception });
    else earlier[ownKey] = exception;
  }
  return { earlier, later };
};

/** A branch that a split makes, and how its first occurrence relates to the chosen one. */
export interface Branch {
  item: ScheduleItem;
  /** The date that the edit gives to its first occurrence. */
  firstDate: DateKey;
  /** By how many days the series moves. */
  days: number;
  /** The key that an occurrence has on the branch. */
  keyAfter: (key: OccurrenceKey) => OccurrenceKey;
  oneOff: boolean;
}

/** Changes that follow their occurrences to a branch, and the old keys of those whose occurrence is gone. */
interface CarriedChanges {
  exceptions: OccurrenceExceptions;
  dropped: OccurrenceKey[];
}

/**
 * Takes changes over to a branch whose occurrences come from `holder`; the keys of the result are those of an item
 * `offset` days from that holder.
 */
export const carryChanges = (
  point: SplitPoint,
  changes: readonly LaterChange[],
  holder: ScheduleItem,
  keyAfter: Branch['keyAfter'],
  offset: number,
): CarriedChanges => {
  const exceptions: OccurrenceExceptions = {};
  const dropped: OccurrenceKey[] = [];
  for (const { key, exception } of changes) {
    if (Object.keys(exception).length === 0) continue;
    const newKey = keyAfter(key);
    if (yieldsOccurrence(holder, newKey)) exceptions[shiftOccurrenceKey(newKey, offset)] = exception;
    else if (yieldsOccurrence(point.holder, key)) dropped.push(key);
  }
  return { exceptions, dropped };
};

/** The old keys of the changes that a one-off branch has no place for: all but the chosen occurrence's own. */
export const changesLostInOneOff = (point: SplitPoint, changes: readonly LaterChange[]): OccurrenceKey[] =>
  changes
    .map(({ key }) => key)
    .filter((key) => key !== point.chosen.key && yieldsOccurrence(point.holder, key));
