import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { deviceBrand } from '../alarms/deviceAlarms';
import { keepReminderCheck, readReminderCheck } from './reminderCheckState';

/** Shows the reminder check by itself, once in the life of a phone that has settings to check. */
export function useReminderCheckIntro(): void {
  const router = useRouter();
  const show = useEffectEvent(() => router.push('/reminder-check'));
  useEffect(() => {
    if (!deviceBrand()) return;
    let isShown = true;
    void readReminderCheck().then(({ seen, confirmed }) => {
      if (!isShown || seen) return;
      keepReminderCheck({ seen: true, confirmed });
      show();
    });
    return () => {
      isShown = false;
    };
  }, []);
}
