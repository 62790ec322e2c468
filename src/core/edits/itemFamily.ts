import { dayDifference } from '../clock/dateKeys';
import { occurrenceKeyDate, shiftOccurrenceKey, withinRepeatWindow } from '../rules/occurrenceKeys';
import { repeatInstancesOn } from '../rules/schedulePatterns';
import type { OccurrenceKey, RepeatInstance, ScheduleItem } from '../types';

/** The event that a linked reminder belongs to. */
export const parentOf = (schedule: readonly ScheduleItem[], item: ScheduleItem): ScheduleItem | undefined =>
  item.linkedEventId
    ? schedule.find((other) => other.id === item.linkedEventId && other.itemType === 'event')
    : undefined;

/** Days from an event to its reminder: the reminder's occurrence keys are the event's, moved by them. */
export const dayOffset = (item: ScheduleItem, parent: ScheduleItem | undefined): number =>
  parent ? dayDifference(parent.date, item.date) : 0;

const instancesAt = (holder: ScheduleItem, key: OccurrenceKey): RepeatInstance[] =>
  repeatInstancesOn(holder.date, holder.repeat, holder, occurrenceKeyDate(key));

/** Whether the item's own rule yields the occurrence of that key. */
export const yieldsOccurrence = (item: ScheduleItem, key: OccurrenceKey): boolean =>
  instancesAt(item, key).some((instance) => instance.key === key);

interface SeriesPosition {
  /** What the item's rule (a linked reminder's event's rule) yields on that day, in order. */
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
  const instances = instancesAt(holder, holderKey);
  const index = instances.findIndex((instance) => instance.key === holderKey);
  const gone =
    index < 0 ||
    holder.exceptions?.[holderKey]?.cancelled ||
    item.exceptions?.[key]?.cancelled ||
    !withinRepeatWindow(item.repeat, holderKey);
  return gone ? null : { instances, index };
};
