import { addDays, dayDifference } from '../clock/dateKeys';
import { occurrenceKeyDate, withinRepeatWindow } from '../rules/occurrenceKeys';
import { linkedReminderRepeat } from '../rules/schedulePatterns';
import type { DateKey, OccurrenceKey, OccurrencePatch, RepeatRule, ScheduleItem } from '../types';
import { raised, withExceptions } from './itemChanges';
import { dayOffset } from './itemFamily';
import { movedWindow } from './movedWindow';
import {
  type Branch,
  carryChanges,
  changesLostInOneOff,
  divideExceptions,
  type LaterChange,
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

/** The reminder's own window as far as it reaches into what follows: there the event's own beginning is its, too. */
const windowFrom = ({ date, laterKeys }: SplitPoint, rule: RepeatRule): RepeatRule => {
  const { windowStart, ...open } = rule;
  const isOpen =
    !windowStart ||
    windowStart.date < date ||
    (windowStart.date === date && laterKeys.every((key) => windowStart.keys.includes(key)));
  return isOpen ? open : rule;
};

/** The day of an event's occurrence, wherever it was moved. */
const dateOf = ({ exceptions, repeat, date }: ScheduleItem, key: OccurrenceKey): DateKey =>
  repeat.frequency === 'none' ? date : (exceptions?.[key]?.patch?.date ?? occurrenceKeyDate(key));

/** A reminder that was given a day of its own keeps its distance from its event. */
const movedWithEvent = (
  { stored }: SplitPoint,
  { item: event, keyAfter }: Branch,
  { key, exception }: LaterChange,
): LaterChange => {
  const { patch } = exception;
  if (patch?.date === undefined) return { key, exception };
  const moved = dayDifference(dateOf(stored, key), dateOf(event, keyAfter(key)));
  return { key, exception: { ...exception, patch: { ...patch, date: addDays(patch.date, moved) } } };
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

/**
 * The copy of a linked reminder, with its own id, for the branch of its event; null when the reminder has no part
 * in it. `counterpart` is the same reminder as stored with the event.
 */
export const branchReminder = (
  point: SplitPoint,
  branch: Branch,
  reminder: ScheduleItem,
  counterpart: ScheduleItem | undefined,
  id: string,
  isShown = false,
): { copy: ScheduleItem; dropped: OccurrenceKey[] } | null => {
  const { stored, chosen } = point;
  const { item: event, firstDate, days, keyAfter, oneOff } = branch;
  const storedOffset = dayOffset(counterpart ?? stored, stored);
  const changes = counterpart ? divideExceptions(point, counterpart, storedOffset).later : [];
  const ownChange = changes.find(({ key }) => key === chosen.key);
  const leftOut = ownChange?.exception.cancelled || !withinRepeatWindow(reminder.repeat, chosen.key);
  if (endsBefore(point, reminder.repeat) || (oneOff && leftOut)) return null;

  // Whoever hasn't shown the reminder around the chosen occurrence may have left it at its series' first date.
  const keepsDay =
    !isShown && reminder.reminderOffsetMinutes === undefined && reminder.date === counterpart?.date;
  const offset = keepsDay ? storedOffset : dayDifference(firstDate, reminder.date);
  const copy = {
    ...reminder,
    id,
    linkedEventId: event.id,
    seriesRootId: counterpart?.seriesRootId ?? reminder.id,
    date: addDays(event.date, offset),
    revision: 1,
  };
  const followed = (change: LaterChange) => movedWithEvent(point, branch, change);

  if (oneOff) {
    const patch = ownChange && followed(ownChange).exception.patch;
    const eventStays = event.startMinute === chosen.startMinute;
    const only = patch ? patched(copy, patch, eventStays) : copy;
    return {
      copy: withExceptions({ ...only, repeat: { frequency: 'none' } }, {}),
      dropped: changesLostInOneOff(point, changes),
    };
  }
  const repeat = movedWindow(
    linkedReminderRepeat(windowFrom(point, reminder.repeat), event.repeat),
    stored,
    event,
    days,
  );
  const { exceptions, dropped } = carryChanges(point, changes.map(followed), event, keyAfter, offset);
  return { copy: withExceptions({ ...copy, repeat }, exceptions), dropped };
};
