import { usePreferences } from '@/preferences';
import { useToday } from '@/ui';

/** The first moment of today on the device's own clock. */
export function useDeviceDay(): number {
  // The compiler would read the clock only once.
  'use no memo';
  // Draws the screen again when the user comes back to it.
  useToday(usePreferences().zone);
  return new Date().setHours(0, 0, 0, 0);
}
