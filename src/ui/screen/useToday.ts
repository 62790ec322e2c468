import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { type DateKey, zonedClock } from '@/core';
import { onForeground } from '@/platform/foreground';

/**
 * The date on the user's clock, read at every render of a screen and whenever the user comes back to it: a
 * phone that was put away overnight must not show yesterday's list.
 */
export function useToday(zone: string): DateKey {
  // The compiler would read the clock only once.
  'use no memo';
  const [, setRead] = useState(0);
  const readAgain = useCallback(() => setRead((count) => count + 1), []);
  useEffect(() => onForeground(readAgain), [readAgain]);
  useFocusEffect(readAgain);
  return zonedClock(Date.now(), zone).date;
}
