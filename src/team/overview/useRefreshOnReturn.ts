import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';
import { onForeground } from '@/platform/foreground';
import { usePreferences } from '@/preferences';
import { useToday } from '@/ui';

/**
 * Calls `refresh` whenever the user comes back to a screen or, on it, to the app, and when a day begins, since it may
 * begin a week. The first visit loads by itself.
 */
export function useRefreshOnReturn(refresh: () => void): void {
  // The compiler would leave out the day.
  'use no memo';
  const wasShown = useRef(false);
  const today = useToday(usePreferences().zone);
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: each day calls for a new look
    useCallback(() => {
      if (wasShown.current) refresh();
      wasShown.current = true;
      return onForeground(refresh);
    }, [refresh, today]),
  );
}
