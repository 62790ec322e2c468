import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';

/** Calls `refresh` whenever the user comes back to a screen; the first visit loads by itself. */
export function useRefreshOnReturn(refresh: () => void): void {
  const wasShown = useRef(false);
  useFocusEffect(
    useCallback(() => {
      if (wasShown.current) refresh();
      wasShown.current = true;
    }, [refresh]),
  );
}
