import { useEffect, useRef } from 'react';
import type { ClockReading } from '@/core';
import { useCalendarNavigation } from '@/items';
import { usePreferences } from '@/preferences';
import { useClock } from '@/ui';

/** The current date and minute in the user's zone; a selection that stands on today follows midnight. */
export function useScreenClock(): ClockReading {
  const { zone } = usePreferences();
  const { setSelected } = useCalendarNavigation();
  const clock = useClock(zone);
  const { date } = clock;
  const previousToday = useRef(date);
  useEffect(() => {
    const before = previousToday.current;
    previousToday.current = date;
    setSelected((selected) => (selected === null || selected === before ? date : selected));
  }, [date, setSelected]);
  return clock;
}
