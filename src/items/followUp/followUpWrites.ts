import {
  displayOccurrencesForDate,
  type Occurrence,
  type OccurrenceKey,
  type ScheduleItem,
  snoozeOccurrence,
  wallTimeToInstant,
  zonedClock,
} from '@/core';
import type { ScheduleUpdate } from '@/data';
import { currentOccurrence } from './currentOccurrence';
import type { SnoozeTarget } from './snoozeChoices';

/** The item that a change was made to, with the key by which the schedule knows the occurrence now. */
export interface ChangedOccurrence {
  item: ScheduleItem;
  key: OccurrenceKey;
}

/**
 * Changes the item of an occurrence as the schedule has it when the write's turn comes. Null when the
 * occurrence is gone by then.
 */
export async function changeOccurrence(
  setEvents: (update: ScheduleUpdate) => Promise<void>,
  occurrence: Occurrence,
  zone: string,
  change: (item: ScheduleItem, key: OccurrenceKey) => ScheduleItem,
): Promise<ChangedOccurrence | null> {
  const result: { changed: ChangedOccurrence | null } = { changed: null };
  await setEvents((events) => {
    const key = currentOccurrence(events, occurrence, zone)?.occurrenceKey;
    result.changed = null;
    if (key === undefined) return events;
    return events.map((item) => {
      if (item.id !== occurrence.id) return item;
      result.changed = { item: change(item, key), key };
      return result.changed.item;
    });
  });
  return result.changed;
}

/** Puts an occurrence off to a time on the user's clock, whatever clock the item lives by. */
export function snoozedItem(
  item: ScheduleItem,
  key: OccurrenceKey,
  to: SnoozeTarget,
  zone: string,
): ScheduleItem {
  const ownZone = item.timeZone || zone;
  if (ownZone === zone) return snoozeOccurrence(item, key, to);
  const { date, minute } = zonedClock(wallTimeToInstant(to.date, to.startMinute, zone), ownZone);
  return snoozeOccurrence(item, key, { date, startMinute: minute });
}

/** A snoozed occurrence on its new day. */
export const snoozedOccurrence = (
  { item, key }: ChangedOccurrence,
  to: SnoozeTarget,
  zone: string,
): Occurrence | null =>
  displayOccurrencesForDate([item], to.date, zone).find(
    ({ displayContinued, occurrenceKey }) =>
      !displayContinued && (item.repeat.frequency === 'none' || occurrenceKey === key),
  ) ?? null;
