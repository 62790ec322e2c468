import { DAY_MINUTES, durationBetweenTimes, type Timing } from '@/core';

/** How many midnights a time crosses. */
export const daysLater = ({ startMinute, duration }: Timing): number =>
  Math.floor((startMinute + duration) / DAY_MINUTES);

/** The length after another end was chosen: a time that ends on a later day goes on ending that day. */
export function durationUntil(time: Timing, end: number): number {
  const sameDays = daysLater(time) * DAY_MINUTES + end - time.startMinute;
  return sameDays > 0 ? sameDays : durationBetweenTimes(time.startMinute, end);
}
