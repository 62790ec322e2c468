import type { Calendar } from 'expo-localization';

/** The first calendar of the device's settings; none where the platform reports nothing. */
export function firstDeviceCalendar(): Calendar | undefined {
  try {
    // Loaded on first use: the texts need no device module, and tests run without one.
    const localization: typeof import('expo-localization') = require('expo-localization');
    return localization.getCalendars()[0];
  } catch {
    return undefined;
  }
}
