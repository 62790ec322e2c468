import { useMemo } from 'react';
import { addDays, type DateKey, displayOccurrencesForDate, type ScheduleItem } from '@/core';
import { monthOf } from './calendarView';

/** Tells on which dates something is scheduled; a month is looked through at its first question. */
export function eventDays(events: readonly ScheduleItem[], zone: string): (date: DateKey) => boolean {
  const months = new Map<DateKey, ReadonlySet<DateKey>>();
  return (date) => {
    const month = monthOf(date);
    let days = months.get(month);
    if (!days) {
      const busy = new Set<DateKey>();
      for (let day = month; monthOf(day) === month; day = addDays(day, 1)) {
        if (displayOccurrencesForDate(events, day, zone).length > 0) busy.add(day);
      }
      days = busy;
      months.set(month, days);
    }
    return days.has(date);
  };
}

export const useEventDays = (events: readonly ScheduleItem[], zone: string): ((date: DateKey) => boolean) =>
  useMemo(() => eventDays(events, zone), [events, zone]);
