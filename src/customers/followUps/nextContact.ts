import { type ClockReading, dayDifference, type ScheduleItem } from '@/core';
import { followUpsOf, rhythmReminder, seriesParts } from './customerItems';
import { nextTime, type StartTime } from './nextTime';

export interface NextContact {
  /** The repeating reminder, if there is one. */
  rhythm?: ScheduleItem;
  /** When the next reminder comes; null when none will. */
  next: StartTime | null;
}

/** How and when the user will next be reminded of a customer. */
export function nextContact(
  items: readonly ScheduleItem[],
  customerId: string,
  now: ClockReading,
  zone: string,
): NextContact {
  const rhythm = rhythmReminder(items, customerId);
  const counted = rhythm ? seriesParts(items, rhythm) : followUpsOf(items, customerId);
  const times = counted.flatMap((item) => nextTime(item, now, zone) ?? []);
  const [next = null] = times.sort((a, b) => dayDifference(b.date, a.date) || a.startMinute - b.startMinute);
  return { rhythm, next };
}
