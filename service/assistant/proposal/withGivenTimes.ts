import type { ScheduleItem } from '@/core';

/** The item after a change: a time or length that was given is no estimate any more. */
export const withGivenTimes = (before: ScheduleItem, after: ScheduleItem): ScheduleItem => ({
  ...after,
  ...(after.duration !== before.duration && { durationSource: 'explicit' }),
  ...(after.startMinute !== before.startMinute && { timeSource: 'explicit' }),
});
