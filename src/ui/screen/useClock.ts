import { useEffect, useState } from 'react';
import { type ClockReading, zonedClock } from '@/core';
import { onForeground } from '@/platform/foreground';

const CHECK_EVERY = 10_000;

/** The date and minute on the user's clock, on a screen that nobody touches too. */
export function useClock(zone: string): ClockReading {
  const [clock, setClock] = useState(() => zonedClock(Date.now(), zone));
  useEffect(() => {
    const check = () =>
      setClock((shown) => {
        const now = zonedClock(Date.now(), zone);
        return now.date === shown.date && now.minute === shown.minute ? shown : now;
      });
    check();
    const timer = setInterval(check, CHECK_EVERY);
    const ignore = onForeground(check);
    return () => {
      clearInterval(timer);
      ignore();
    };
  }, [zone]);
  return clock;
}
