import { useEffect, useRef, useState } from 'react';
import { type ClockReading, zonedClock } from '@/core';
import { useCalendarNavigation } from '@/items';
import { usePreferences } from '@/preferences';

const CHECK_EVERY = 10_000;

/** The current date and minute in the user's zone; a selection that stands on today follows midnight. */
export function useScreenClock(): ClockReading {
  const { zone } = usePreferences();
  const { setSelected } = useCalendarNavigation();
  const [clock, setClock] = useState(() => zonedClock(Date.now(), zone));
  useEffect(() => {
    const check = () =>
      setClock((shown) => {
        const now = zonedClock(Date.now(), zone);
        return now.date === shown.date && now.minute === shown.minute ? shown : now;
      });
    check();
    const timer = setInterval(check, CHECK_EVERY);
    return () => clearInterval(timer);
  }, [zone]);

  const { date } = clock;
  const previousToday = useRef(date);
  useEffect(() => {
    const before = previousToday.current;
    previousToday.current = date;
    setSelected((selected) => (selected === null || selected === before ? date : selected));
  }, [date, setSelected]);
  return clock;
}
