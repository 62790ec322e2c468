import { type DateKey, zonedClock } from '@/core';

/** The date on the user's clock at this render. */
export function useToday(zone: string): DateKey {
  // The compiler would read the clock only once.
  'use no memo';
  return zonedClock(Date.now(), zone).date;
}
