import { addDays, dayDifference } from '../clock/dateKeys';
import { withoutWindow } from '../rules/occurrenceKeys';
import { repeatInstancesOn } from '../rules/schedulePatterns';
import type {
  DateKey,
  OccurrenceException,
  OccurrenceKey,
  RepeatInstance,
  RepeatRule,
  ScheduleItem,
} from '../types';
import { withExceptions } from './itemChanges';
import { movedRule, ruleInFormOf } from './movedRule';
import {
  type Branch,
  carryChanges,
  divideExceptions,
  type LaterChange,
  lostChanges,
  movedBoundary,
  type SplitPoint,
} from './splitPoint';

type BranchWithLosses = Branch & { dropped: OccurrenceKey[] };

const slotPrefix = (key: OccurrenceKey): string => key.slice(0, -10);

/** The occurrences of the new rule's first date that belong to the branch. */
const startKeys = (
  { instances, laterKeys }: SplitPoint,
  values: ScheduleItem,
  firstInstances: readonly RepeatInstance[],
): OccurrenceKey[] => {
  const known = new Set(instances.map(({ key }) => slotPrefix(key)));
  const later = new Set(laterKeys.map(slotPrefix));
  return firstInstances
    .filter(({ key, startMinute }) => {
      const prefix = slotPrefix(key);
      return known.has(prefix) ? later.has(prefix) : startMinute >= values.startMinute;
    })
    .map(({ key }) => key);
};

/** Where a branch begins, and whether the edit leaves the time that the series gives to the chosen occurrence. */
interface BranchSeries {
  date: DateKey;
  repeat: RepeatRule;
  timeStays: boolean;
}

const ownSeries = (point: SplitPoint, values: ScheduleItem, days: number): BranchSeries => {
  const { stored, chosen } = point;
  const edited = ruleInFormOf(stored.repeat, values);
  const rule = withoutWindow(movedRule(edited, stored.repeat, point.date, values.date));
  const date = rule.count === stored.repeat.count ? addDays(stored.date, days) : values.date;
  const firstInstances = repeatInstancesOn(date, rule, values, values.date);
  const keys = startKeys(point, values, firstInstances);
  if (keys.length === 0) {
    throw new Error(
      'The repeat rule has no occurrence on the chosen date. Choose a matching start date or update the repeat rule.',
    );
  }
  const { windowEnd } = stored.repeat;
  const sameStart = firstInstances.find(({ key }) => key === chosen.key);
  return {
    date,
    repeat: {
      ...rule,
      windowStart: { date: values.date, keys },
      ...(windowEnd && { windowEnd: movedBoundary(windowEnd, days) }),
    },
    timeStays: sameStart?.startMinute === chosen.startMinute && sameStart.duration === chosen.duration,
  };
};

/** A linked reminder's branch stays with the same event: only its window, in the event's keys, is new. */
const linkedSeries = (point: SplitPoint, values: ScheduleItem, days: number): BranchSeries => {
  const { stored, date, laterKeys } = point;
  const { windowEnd } = stored.repeat;
  const sameOffset = values.reminderOffsetMinutes === stored.reminderOffsetMinutes;
  const sameStart = values.reminderOffsetMinutes !== undefined || values.startMinute === stored.startMinute;
  return {
    date: addDays(stored.date, days),
    repeat: {
      ...withoutWindow(values.repeat),
      windowStart: { date, keys: laterKeys },
      ...(windowEnd && { windowEnd }),
    },
    timeStays: days === 0 && sameOffset && sameStart,
  };
};

/**
 * What the chosen occurrence keeps of its own change. The edit started from its values and replaces them, except a
 * day and time that only this occurrence was moved to; `plain` has the place that the series gives it.
 */
const keptChange = (
  { done, patch = {} }: OccurrenceException,
  plain: ScheduleItem,
  timeStays: boolean,
): OccurrenceException => {
  const { title, location, itemType, categoryId, reminders, note, colorId, alarm, ...time } = patch;
  const place = { ...plain, ...time };
  const moved =
    place.date !== plain.date ||
    place.startMinute !== plain.startMinute ||
    place.duration !== plain.duration ||
    place.allDay !== plain.allDay;
  const keepsPlace = timeStays && moved && (itemType ?? plain.itemType) === plain.itemType;
  return { ...(done !== undefined && { done }), ...(keepsPlace && { patch: time }) };
};

const repeatingBranch = (
  point: SplitPoint,
  values: ScheduleItem,
  changes: LaterChange[],
): BranchWithLosses => {
  const { stored, parent, chosen, offset } = point;
  const chosenDate = addDays(point.date, offset);
  const days = dayDifference(chosenDate, values.date);
  const series = parent ? linkedSeries(point, values, days) : ownSeries(point, values, days);
  const item = { ...values, date: series.date, repeat: series.repeat };

  const { startMinute, duration } = parent ? stored : chosen;
  const plain = { ...stored, date: chosenDate, startMinute, duration };
  const sameKind = values.itemType === stored.itemType && values.allDay === stored.allDay;
  const kept = changes.map((change) =>
    change.key === chosen.key
      ? { ...change, exception: keptChange(change.exception, plain, series.timeStays && sameKind) }
      : change,
  );
  const { exceptions, dropped } = parent
    ? carryChanges(point, kept, parent, 0, offset + days)
    : carryChanges(point, kept, item, days, 0);
  return { item: withExceptions(item, exceptions), firstDate: values.date, days, oneOff: false, dropped };
};

const oneOffBranch = (point: SplitPoint, values: ScheduleItem, changes: LaterChange[]): BranchWithLosses => {
  const done = changes.find(({ key }) => key === point.chosen.key)?.exception.done;
  const item: ScheduleItem = { ...values, repeat: { frequency: 'none' } };
  return {
    item: withExceptions(item, done === undefined ? {} : { [values.date]: { done } }),
    firstDate: values.date,
    days: dayDifference(point.date, values.date),
    oneOff: true,
    dropped: lostChanges(point, changes),
  };
};

/** The item that takes over the series, with the new values, from the chosen occurrence on. */
export const branchItem = (point: SplitPoint, values: ScheduleItem, id: string): BranchWithLosses => {
  const { stored, parent, offset } = point;
  const seriesRootId = stored.seriesRootId ?? stored.id;
  const changes = divideExceptions(point, stored, offset).later;
  const make = !parent && values.repeat.frequency === 'none' ? oneOffBranch : repeatingBranch;
  return make(point, { ...values, id, seriesRootId, revision: 1 }, changes);
};
