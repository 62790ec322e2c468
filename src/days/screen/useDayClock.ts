import { useEffect, useState } from 'react';
import { type DateKey, zonedClock } from '@/core';
import { onForeground } from '@/platform/foreground';

const CHECK_EVERY = 30_000;

/** Today on the user's clock; it follows midnight, and a phone that was put away. */
export function useDayClock(zone: string): DateKey {
  const [today, setToday] = useState(() => zonedClock(Date.now(), zone).date);
  useEffect(() => {
    const check = () => setToday(zonedClock(Date.now(), zone).date);
    check();
    const timer = setInterval(check, CHECK_EVERY);
    const ignore = onForeground(check);
    return () => {
      clearInterval(timer);
      ignore();
    };
  }, [zone]);
  return today;
}
