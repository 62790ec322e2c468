import { addDays, dayDifference } from '../clock/dateKeys';
import { shiftOccurrenceKey, withoutWindow } from '../rules/occurrenceKeys';
import { repeatInstancesOn } from '../rules/schedulePatterns';
import type { DateKey, OccurrenceKey, RepeatInstance, RepeatRule, ScheduleItem } from '../types';
import { ruleInFormOf } from './editedRule';
import { followSeries } from './followSeries';
import { withExceptions } from './itemChanges';
import { seriesValues } from './itemFamily';
import { type KeptPlace, keptChange } from './keptChange';
import { movedSeries } from './movedSeries';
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
  { stored, date, chosen, laterKeys }: SplitPoint,
  values: ScheduleItem,
  firstInstances: readonly RepeatInstance[],
): OccurrenceKey[] => {
  // Times of that day which an earlier split left to another part of the series are known, too.
  const before = repeatInstancesOn(stored.date, withoutWindow(stored.repeat), stored, date);
  const known = new Set(before.map(({ key }) => slotPrefix(key)));
  const later = new Set(laterKeys.map(slotPrefix));
  const first = firstInstances.find(({ key }) => slotPrefix(key) === slotPrefix(chosen.key)) ?? values;
  return firstInstances
    .filter(({ key, startMinute }) => {
      const prefix = slotPrefix(key);
      return known.has(prefix) ? later.has(prefix) : startMinute >= first.startMinute;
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
  const { date, repeat: rule } = movedSeries(stored, withoutWindow(edited), point.date, values.date);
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
    timeStays: sameOffset && sameStart,
  };
};

const repeatingBranch = (
  point: SplitPoint,
  values: ScheduleItem,
  changes: LaterChange[],
  datePicked: boolean,
): BranchWithLosses => {
  const { stored, parent, chosen, offset } = point;
  const chosenDate = addDays(point.date, offset);
  const days = dayDifference(chosenDate, values.date);
  const series = parent ? linkedSeries(point, values, days) : ownSeries(point, values, days);
  const item = { ...values, date: series.date, repeat: series.repeat };

  const sameKind = values.itemType === stored.itemType && values.allDay === stored.allDay;
  const keeps: KeptPlace = { date: days === 0 && sameKind && !datePicked, time: series.timeStays };
  const kept = changes.map(({ key, exception }) => {
    const ownKey = shiftOccurrenceKey(key, offset);
    const before = seriesValues(stored, ownKey);
    const changed =
      key === chosen.key
        ? keptChange(exception, before, keeps)
        : followSeries(exception, before, seriesValues(item, shiftOccurrenceKey(ownKey, days)));
    return { key, exception: changed };
  });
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
export const branchItem = (
  point: SplitPoint,
  values: ScheduleItem,
  id: string,
  datePicked: boolean,
): BranchWithLosses => {
  const { stored, parent, offset } = point;
  const seriesRootId = stored.seriesRootId ?? stored.id;
  const changes = divideExceptions(point, stored, offset).later;
  const branch = { ...values, id, seriesRootId, revision: 1 };
  return !parent && values.repeat.frequency === 'none'
    ? oneOffBranch(point, branch, changes)
    : repeatingBranch(point, branch, changes, datePicked);
};
