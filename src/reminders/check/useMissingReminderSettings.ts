import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { onForeground } from '@/platform/foreground';
import { deviceBrand, guardStatus } from '../alarms/deviceAlarms';
import { brandOf, checkItems } from './checkItems';
import { readReminderCheck } from './reminderCheckState';

async function missingSettings(): Promise<number | null> {
  const status = await guardStatus().catch(() => null);
  if (!status) return null;
  const { confirmed } = await readReminderCheck();
  return checkItems(status, brandOf(deviceBrand()), new Set(confirmed)).filter(({ done }) => !done).length;
}

/** How many of the phone's settings still keep reminders from ringing; null where the phone doesn't tell. */
export function useMissingReminderSettings(): number | null {
  const [missing, setMissing] = useState<number | null>(null);
  useFocusEffect(
    useCallback(() => {
      let isShown = true;
      const count = (): void => {
        void missingSettings().then((number) => isShown && setMissing(number));
      };
      count();
      const stop = onForeground(count);
      return () => {
        isShown = false;
        stop();
      };
    }, []),
  );
  return missing;
}
