import { addDays, dayNumber } from '../clock/dateKeys';
import { patchedOccurrences } from '../expansion/patchedOccurrences';
import { ScheduleDays } from '../expansion/scheduleDays';
import { occurrenceKeyDate } from '../rules/occurrenceKeys';
import type {
  DateKey,
  OccurrenceException,
  OccurrenceExceptions,
  OccurrenceKey,
  OverdueOccurrence,
  ScheduleItem,
} from '../types';

/** How many days back an undone reminder still counts as overdue. */
export const OVERDUE_DAYS = 30;

/** Only reminders that stand on their own can be marked done. */
export const isCompletable = ({
  itemType,
  linkedEventId,
}: Pick<ScheduleItem, 'itemType' | 'linkedEventId'>): boolean => itemType === 'reminder' && !linkedEventId;

/** The item with one occurrence's exception replaced; an exception without content is removed. */
function withException(item: ScheduleItem, key: OccurrenceKey, exception: OccurrenceException): ScheduleItem {
  const { exceptions: before, ...rest } = item;
  const exceptions: OccurrenceExceptions = { ...before, [key]: exception };
  if (Object.keys(exception).length === 0) delete exceptions[key];
  return Object.keys(exceptions).length === 0 ? rest : { ...rest, exceptions };
}

const withoutDone = (item: ScheduleItem, key: OccurrenceKey): OccurrenceException => {
  const { done: _, ...exception } = item.exceptions?.[key] ?? {};
  return exception;
};

/** Marks an occurrence done at the given time, or not done when there is none. */
export function setDone(item: ScheduleItem, key: OccurrenceKey, done?: string | null): ScheduleItem {
  const exception = withoutDone(item, key);
  return withException(item, key, done ? { ...exception, done } : exception);
}

/** Moves an occurrence to another time on the item's own clock; it is then no longer done. */
export function snoozeOccurrence(
  item: ScheduleItem,
  key: OccurrenceKey,
  target: { date: DateKey; startMinute: number },
): ScheduleItem {
  const { date, startMinute } = target;
  const moved = { date, startMinute, allDay: false };
  if (item.repeat.frequency === 'none') return { ...withException(item, key, {}), ...moved };
  const exception = withoutDone(item, key);
  return withException(item, key, { ...exception, patch: { ...exception.patch, ...moved } });
}

/** The id that all items of a series share: an edit of "this and following" leaves it in several. */
export const seriesOf = ({ id, seriesRootId }: Pick<ScheduleItem, 'id' | 'seriesRootId'>): string =>
  seriesRootId ?? id;

/**
 * The reminders whose latest occurrence of the last days was not done. Those that are due again today, or
 * were put off beyond it, are left out.
 */
export function overdueOccurrences(
  items: readonly ScheduleItem[],
  today: DateKey,
  zone: string,
  days: number = OVERDUE_DAYS,
): OverdueOccurrence[] {
  const earliest = addDays(today, -days);
  const isPutOff = (item: ScheduleItem) =>
    patchedOccurrences(item).some(([key, { date }]) => {
      const ruleDate = occurrenceKeyDate(key);
      return date !== undefined && date > today && ruleDate >= earliest && ruleDate <= today;
    });
  const completable = items.filter(isCompletable);
  const undecided = new Set(completable.map(seriesOf));
  for (const item of completable) if (isPutOff(item)) undecided.delete(seriesOf(item));

  // Days of their own: as a part of the schedule they would take its place among those that are kept.
  const book = new ScheduleDays(completable);
  const overdue: OverdueOccurrence[] = [];
  for (let daysLate = 0; daysLate <= days && undecided.size > 0; daysLate++) {
    const occurrences = book.on(dayNumber(today) - daysLate, 'viewer', zone || undefined);
    for (const occurrence of [...occurrences].reverse()) {
      if (occurrence.displayContinued) continue;
      if (!undecided.delete(seriesOf(occurrence))) continue;
      if (daysLate > 0 && !occurrence.doneAt) overdue.push({ occurrence, daysLate });
    }
  }
  return overdue.sort(
    (a, b) => b.daysLate - a.daysLate || a.occurrence.displayStartMinute - b.occurrence.displayStartMinute,
  );
}
