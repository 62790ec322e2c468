import {
  addDays,
  type DateKey,
  dayDifference,
  displayOccurrencesForDate,
  type Occurrence,
  type OccurrenceKey,
  occurrencesForDate,
  reminderTiming,
  type ScheduleItem,
  shiftOccurrenceKey,
} from '@/core';

/** Around the day that is reckoned: clock changes and zones move an occurrence by one day at most. */
const NEARBY = [-1, 0, 1];
/** Around its own date: where another zone's clock shows it. */
const SHOWN_NEARBY = [-2, -1, 0, 1, 2];

/** The occurrence of the event that an occurrence belongs to or is. */
interface ParentOccurrence {
  item: ScheduleItem | undefined;
  key: OccurrenceKey;
  /** Where it was moved, else its own date. */
  date: DateKey;
  startMinute: number;
}

function parentOf(
  occurrence: Occurrence,
  related: ScheduleItem,
  items: readonly ScheduleItem[],
): ParentOccurrence {
  const item = occurrence.linkedEventId ? related : items.find(({ id }) => id === related.linkedEventId);
  const ruleDate = occurrence.parentOccurrenceDate ?? occurrence.occurrenceDate;
  const key = occurrence.parentOccurrenceKey ?? (occurrence.occurrenceKey || ruleDate);
  const patch = item?.exceptions?.[key]?.patch;
  return {
    item,
    key,
    date: patch?.date ?? ruleDate,
    startMinute: occurrence.linkedEventId
      ? (patch?.startMinute ?? item?.startMinute ?? 0)
      : occurrence.startMinute,
  };
}

/** The date near which the related item's occurrence stands. */
function expectedDate(related: ScheduleItem, parent: ParentOccurrence): DateKey {
  if (related.itemType === 'event') return parent.date;
  const days = parent.item ? dayDifference(parent.item.date, related.date) : 0;
  const moved = related.exceptions?.[shiftOccurrenceKey(parent.key, days)]?.patch?.date;
  if (moved) return moved;
  return related.reminderOffsetMinutes === undefined
    ? addDays(parent.date, days)
    : reminderTiming(parent.date, parent.startMinute, related.reminderOffsetMinutes).date;
}

/**
 * The occurrence of a related item that belongs together with this one, as the viewer sees it: the event of a
 * linked reminder, or a reminder of an event.
 */
export function relatedScheduleOccurrence(
  occurrence: Occurrence,
  related: ScheduleItem,
  items: readonly ScheduleItem[],
  zone: string,
): Occurrence | undefined {
  const parent = parentOf(occurrence, related, items);
  const belongs = (other: Occurrence): boolean =>
    other.id === related.id &&
    (related.itemType === 'event'
      ? other.occurrenceKey || other.occurrenceDate
      : (other.parentOccurrenceKey ?? other.parentOccurrenceDate)) === parent.key;

  const around = expectedDate(related, parent);
  let found: Occurrence | undefined;
  for (const shift of NEARBY) {
    found ??= occurrencesForDate(items, addDays(around, shift), zone).find(belongs);
  }
  if (!found) return undefined;
  for (const shift of SHOWN_NEARBY) {
    const shown = displayOccurrencesForDate(items, addDays(around, shift), zone).find(
      ({ occurrenceId, displayContinued }) => occurrenceId === found.occurrenceId && !displayContinued,
    );
    if (shown) return shown;
  }
  return found;
}
