import { dayDifference } from '../clock/dateKeys';
import { occurrenceKeyDate, shiftOccurrenceKey, withinRepeatWindow } from '../rules/occurrenceKeys';
import { repeatInstancesOn } from '../rules/schedulePatterns';
import type { OccurrenceKey, RepeatInstance, ScheduleItem } from '../types';
import { raised } from './itemChanges';

/** The event that a linked reminder belongs to. */
export const parentOf = (schedule: readonly ScheduleItem[], item: ScheduleItem): ScheduleItem | undefined =>
  item.linkedEventId
    ? schedule.find((other) => other.id === item.linkedEventId && other.itemType === 'event')
    : undefined;

/** Days from an event to its reminder: the reminder's occurrence keys are the event's, moved by them. */
export const dayOffset = (item: ScheduleItem, parent: ScheduleItem | undefined): number =>
  parent ? dayDifference(parent.date, item.date) : 0;

/** An event's revision also counts the changes of its linked reminders. */
export const invalidateParent = (schedule: ScheduleItem[], item: ScheduleItem): ScheduleItem[] =>
  item.linkedEventId
    ? schedule.map((other) => (other.id === item.linkedEventId ? raised(other) : other))
    : schedule;

export const replaced = (schedule: readonly ScheduleItem[], after: ScheduleItem): ScheduleItem[] =>
  schedule.map((item) => (item.id === after.id ? after : item));

/** The schedule without an item and its linked reminders. */
export const withoutFamily = (schedule: readonly ScheduleItem[], { id }: ScheduleItem): ScheduleItem[] =>
  schedule.filter((item) => item.id !== id && item.linkedEventId !== id);

const instancesAt = (holder: ScheduleItem, key: OccurrenceKey): RepeatInstance[] =>
  repeatInstancesOn(holder.date, holder.repeat, holder, occurrenceKeyDate(key));

/** Whether the item's own rule yields the occurrence of that key. */
export const yieldsOccurrence = (item: ScheduleItem, key: OccurrenceKey): boolean =>
  instancesAt(item, key).some((instance) => instance.key === key);

/** The item with the values that its series gives to the occurrence of a key, whatever was changed there. */
export const seriesValues = (item: ScheduleItem, key: OccurrenceKey): ScheduleItem => {
  const date = occurrenceKeyDate(key);
  const instance = item.linkedEventId ? undefined : instancesAt(item, key).find((each) => each.key === key);
  const { startMinute, duration } = instance ?? item;
  return { ...item, date, startMinute, duration };
};

interface SeriesPosition {
  /** What the item has on that day, in order; a linked reminder has it of its event's rule. */
  instances: RepeatInstance[];
  index: number;
}

/** Finds an occurrence that its series still yields and nobody cancelled. */
export const findOccurrence = (
  schedule: readonly ScheduleItem[],
  item: ScheduleItem,
  key: OccurrenceKey,
): SeriesPosition | null => {
  const parent = parentOf(schedule, item);
  const holder = parent ?? item;
  const holderKey = shiftOccurrenceKey(key, -dayOffset(item, parent));
  const instances = instancesAt(holder, holderKey).filter((each) =>
    withinRepeatWindow(item.repeat, each.key),
  );
  const index = instances.findIndex((instance) => instance.key === holderKey);
  const gone = index < 0 || holder.exceptions?.[holderKey]?.cancelled || item.exceptions?.[key]?.cancelled;
  return gone ? null : { instances, index };
};
