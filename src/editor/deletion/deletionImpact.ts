import {
  addDays,
  type DateKey,
  dayDifference,
  deleteScheduleItem,
  type EditScope,
  type MatterDay,
  type Occurrence,
  occurrencesForDate,
  reminderTiming,
  type ScheduleItem,
} from '@/core';
import { linkedScheduleOccurrence } from '@/items';

export interface AffectedItem {
  id: string;
  title: string;
}

export interface LinkedDay extends AffectedItem {
  /** What the day counts to still exists. */
  linkKept: boolean;
}

/** What else a deletion touches. */
export interface ScheduleDeletionImpact {
  /** The linked reminders that go too, as far as the scope reaches. */
  reminders: { items: AffectedItem[]; scope: EditScope } | null;
  linkedDays: LinkedDay[];
}

export interface DeletionRequest {
  events: readonly ScheduleItem[];
  days: readonly MatterDay[];
  target: Occurrence;
  scope: EditScope;
  zone: string;
  expectedRevision: number;
}

/** How far from its expected day a reminder's occurrence may lie: by zones, and by times of its own. */
const REACH = [-2, -1, 0, 1, 2];

const named = ({ id, title }: AffectedItem): AffectedItem => ({ id, title });

function reminderDate(reminder: ScheduleItem, target: Occurrence): DateKey {
  const { reminderOffsetMinutes } = reminder;
  return reminderOffsetMinutes === undefined
    ? addDays(target.actualDate, dayDifference(target.date, reminder.date))
    : reminderTiming(target.actualDate, target.startMinute, reminderOffsetMinutes).date;
}

/** Whether a reminder rings for the deleted occurrence. */
function belongsTo(
  target: Occurrence,
  reminder: ScheduleItem,
  family: ScheduleItem[],
  zone: string,
): boolean {
  const date = reminderDate(reminder, target);
  return REACH.some((days) =>
    occurrencesForDate(family, addDays(date, days), zone).some(
      (occurrence) =>
        occurrence.id === reminder.id &&
        (occurrence.parentOccurrenceKey ?? occurrence.parentOccurrenceDate) === target.occurrenceKey,
    ),
  );
}

/**
 * What a deletion takes along, found out by deleting from a copy: it fails exactly when the deletion would.
 */
export function scheduleDeletionImpact(request: DeletionRequest): ScheduleDeletionImpact {
  const { events, days, target, scope, zone, expectedRevision } = request;
  const after = deleteScheduleItem(events, target.id, scope, target.occurrenceKey, expectedRevision);
  const left = new Set(after.map(({ id }) => id));

  const linked = events.filter(({ linkedEventId }) => linkedEventId === target.id);
  // Only the item and its reminders matter, and expanding the whole schedule would take long.
  const family = events.filter(({ id, linkedEventId }) => id === target.id || linkedEventId === target.id);
  const affected =
    scope === 'occurrence' ? linked.filter((each) => belongsTo(target, each, family, zone)) : linked;

  const familyIds = new Set(family.map(({ id }) => id));
  return {
    reminders:
      affected.length > 0
        ? { items: affected.map(named), scope: left.has(target.id) ? scope : 'series' }
        : null,
    linkedDays: days.flatMap((day) => {
      const { linkedEventId, targetDate } = day;
      if (linkedEventId === null || !familyIds.has(linkedEventId)) return [];
      const linkKept =
        left.has(linkedEventId) && linkedScheduleOccurrence(after, linkedEventId, targetDate, zone) !== null;
      return [{ ...named(day), linkKept }];
    }),
  };
}

/** What is known of the schedule item that a count day is linked to. */
export type DayDeletionLink =
  | { status: 'available'; title: string; itemType: ScheduleItem['itemType'] }
  | { status: 'unavailable' }
  | null;

export function dayDeletionLink(
  { linkedEventId }: Pick<MatterDay, 'linkedEventId'>,
  events: readonly ScheduleItem[],
): DayDeletionLink {
  if (!linkedEventId) return null;
  const item = events.find(({ id }) => id === linkedEventId);
  return item
    ? { status: 'available', title: item.title, itemType: item.itemType }
    : { status: 'unavailable' };
}
