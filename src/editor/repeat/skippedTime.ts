import { type DateKey, wallTimeToInstant } from '@/core';

/** Whether a clock change leaves out this time of that date, so that nothing can start then. */
export function skippedTime(date: DateKey, minute: number, zone: string, allDay: boolean): boolean {
  if (allDay) return false;
  try {
    wallTimeToInstant(date, minute, zone);
    return false;
  } catch {
    return true;
  }
}
