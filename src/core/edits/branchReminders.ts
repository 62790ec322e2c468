import { addDays, dayDifference } from '../clock/dateKeys';
import { withinRepeatWindow } from '../rules/occurrenceKeys';
import { linkedReminderRepeat } from '../rules/schedulePatterns';
import type { OccurrenceKey, OccurrencePatch, RepeatRule, ScheduleItem } from '../types';
import { raised, withExceptions } from './itemChanges';
import { dayOffset } from './itemFamily';
import {
  type Branch,
  carryChanges,
  divideExceptions,
  type LaterChange,
  lostChanges,
  movedBoundary,
  type SplitPoint,
} from './splitPoint';

/** A linked reminder of the shortened series: it follows the event's occurrences that are left. */
export const shortenedReminder = (
  point: SplitPoint,
  reminder: ScheduleItem,
  shortened: ScheduleItem,
): ScheduleItem => {
  const { earlier } = divideExceptions(point, reminder, dayDifference(point.stored.date, reminder.date));
  const repeat = linkedReminderRepeat(reminder.repeat, shortened.repeat);
  return raised(withExceptions({ ...reminder, repeat }, earlier));
};

/** Whether none of the event's occurrences from the split on had this reminder. */
const endsBefore = ({ date, laterKeys }: SplitPoint, { windowEnd }: RepeatRule): boolean =>
  windowEnd !== undefined &&
  (windowEnd.date < date ||
    (windowEnd.date === date && !laterKeys.some((key) => windowEnd.keys.includes(key))));

/**
 * A reminder that was given a day of its own keeps its distance when its event moves, unless the event's
 * occurrence has a day of its own too and stays.
 */
const movedWithEvent = (point: SplitPoint, days: number, { key, exception }: LaterChange): LaterChange => {
  const date = exception.patch?.date;
  const eventStays = key !== point.chosen.key && point.stored.exceptions?.[key]?.patch?.date !== undefined;
  if (date === undefined || eventStays) return { key, exception };
  return { key, exception: { ...exception, patch: { ...exception.patch, date: addDays(date, days) } } };
};

/**
 * The reminder of a one-off branch takes over what was changed for the chosen occurrence alone. A time of its own
 * counts instead of the minutes before the event, unless the event now starts at another time.
 */
const patched = (reminder: ScheduleItem, patch: OccurrencePatch, eventStays: boolean): ScheduleItem => {
  const ownTime = eventStays && (patch.date ?? patch.startMinute) !== undefined;
  const { reminderOffsetMinutes: _, ...atOwnTime } = reminder;
  return { ...(ownTime ? atOwnTime : reminder), ...patch };
};

const movedWindow = (rule: RepeatRule, days: number): RepeatRule => ({
  ...rule,
  ...(rule.windowStart && { windowStart: movedBoundary(rule.windowStart, days) }),
  ...(rule.windowEnd && { windowEnd: movedBoundary(rule.windowEnd, days) }),
});

/**
 * The copy of a linked reminder, with its own id, for the branch of its event; null when the reminder has no part
 * in it. `counterpart` is the same reminder as stored with the event.
 */
export const branchReminder = (
  point: SplitPoint,
  { item: event, firstDate, days, oneOff }: Branch,
  reminder: ScheduleItem,
  counterpart: ScheduleItem | undefined,
  id: string,
): { copy: ScheduleItem; dropped: OccurrenceKey[] } | null => {
  const { stored, chosen } = point;
  const storedOffset = dayOffset(counterpart ?? stored, stored);
  const changes = counterpart ? divideExceptions(point, counterpart, storedOffset).later : [];
  const ownChange = changes.find(({ key }) => key === chosen.key);
  const leftOut = ownChange?.exception.cancelled || !withinRepeatWindow(reminder.repeat, chosen.key);
  if (endsBefore(point, reminder.repeat) || (oneOff && leftOut)) return null;

  const keepsDay = reminder.reminderOffsetMinutes === undefined && reminder.date === counterpart?.date;
  const offset = keepsDay ? storedOffset : dayDifference(firstDate, reminder.date);
  const copy = {
    ...reminder,
    id,
    linkedEventId: event.id,
    seriesRootId: counterpart?.seriesRootId ?? reminder.id,
    date: addDays(event.date, offset),
    revision: 1,
  };
  const followed = (change: LaterChange) => movedWithEvent(point, days, change);

  if (oneOff) {
    const patch = ownChange && followed(ownChange).exception.patch;
    const eventStays = days === 0 && event.startMinute === chosen.startMinute;
    const only = patch ? patched(copy, patch, eventStays) : copy;
    return {
      copy: withExceptions({ ...only, repeat: { frequency: 'none' } }, {}),
      dropped: lostChanges(point, changes),
    };
  }
  const repeat = movedWindow(linkedReminderRepeat(reminder.repeat, event.repeat), days);
  const { exceptions, dropped } = carryChanges(point, changes.map(followed), event, days, offset);
  return { copy: withExceptions({ ...copy, repeat }, exceptions), dropped };
};
