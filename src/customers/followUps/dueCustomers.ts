import {
  type DateKey,
  displayOccurrencesForDate,
  type Occurrence,
  overdueOccurrences,
  type ScheduleItem,
} from '@/core';
import { followUpsOf } from './customerItems';

type Schedule = readonly ScheduleItem[];

export interface DueFollowUp {
  occurrence: Occurrence;
  daysLate?: number;
}

/** The reminder by which a customer is due today, or null. */
export function customerDue(
  items: Schedule,
  customerId: string,
  today: DateKey,
  zone: string,
): DueFollowUp | null {
  const followUps = followUpsOf(items, customerId);
  if (followUps.length === 0) return null;
  const [late] = overdueOccurrences(followUps, today, zone);
  if (late) return late;
  const open = displayOccurrencesForDate(followUps, today, zone).find(
    ({ displayContinued, doneAt }) => !displayContinued && !doneAt,
  );
  return open ? { occurrence: open } : null;
}
