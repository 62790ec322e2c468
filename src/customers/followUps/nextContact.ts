import { type ClockReading, dayDifference, type ScheduleItem } from '@/core';
import { followUpsOf, rhythmReminder } from './customerItems';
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
): NextContact {
  const rhythm = rhythmReminder(items, customerId);
  if (rhythm) return { rhythm, next: nextTime(rhythm, now) };
  const times = followUpsOf(items, customerId).flatMap((item) => nextTime(item, now) ?? []);
  const [next = null] = times.sort((a, b) => dayDifference(b.date, a.date) || a.startMinute - b.startMinute);
  return { next };
}
