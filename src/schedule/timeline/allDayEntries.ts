import { type DateKey, type MatterDay, matterDaysOnDate, type Occurrence } from '@/core';

export type AllDayEntry = { kind: 'day'; day: MatterDay } | { kind: 'event'; event: Occurrence };

/** A day's count days and all-day events; all-day reminders have no place on the timeline. */
export const allDayEntries = (
  days: readonly MatterDay[],
  items: readonly Occurrence[],
  date: DateKey,
): AllDayEntry[] => [
  ...matterDaysOnDate(days, date).map((day) => ({ kind: 'day' as const, day })),
  ...items
    .filter(({ itemType, allDay }) => itemType === 'event' && allDay)
    .map((event) => ({ kind: 'event' as const, event })),
];
