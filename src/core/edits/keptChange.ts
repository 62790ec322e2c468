import { present } from '../everyField';
import type { OccurrenceException, ScheduleItem } from '../types';

/** What an edit leaves to the chosen occurrence of a place that it alone was moved to. */
export interface KeptPlace {
  date: boolean;
  time: boolean;
}

/**
 * What the chosen occurrence keeps of its own change. The edit started from its values and replaces them, except a day
 * and time of its own; `plain` has the place that the series gives it.
 */
export const keptChange = (
  { done, patch = {} }: OccurrenceException,
  plain: ScheduleItem,
  keeps: KeptPlace,
): OccurrenceException => {
  const { date, startMinute, duration, allDay, itemType } = patch;
  const own = present(keeps.time ? { date, startMinute, duration, allDay } : { date });
  const moved = { ...plain, ...own };
  // So many minutes before its event, a reminder may have another day than its key: any place given to it is its own.
  const isPlaced = plain.reminderOffsetMinutes !== undefined && own.date !== undefined;
  const isMoved =
    isPlaced ||
    moved.date !== plain.date ||
    moved.startMinute !== plain.startMinute ||
    moved.duration !== plain.duration ||
    moved.allDay !== plain.allDay;
  const keepsPlace = keeps.date && isMoved && (itemType ?? plain.itemType) === plain.itemType;
  return { ...(done !== undefined && { done }), ...(keepsPlace && { patch: own }) };
};
