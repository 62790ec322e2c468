import { firstDeviceCalendar } from '@/platform/deviceCalendar';

export interface CalendarDefaults {
  uses24hourClock: boolean | undefined;
  /** In the platform's own numbering. */
  firstWeekday: number | undefined;
}

/** The languages to show the app in; its texts are Chinese on every phone. */
export const preferredLanguageTags = (): string[] => ['zh-Hans'];

/** What the device's calendar settings say about the clock and the week. */
export function systemCalendarDefaults(): CalendarDefaults {
  const calendar = firstDeviceCalendar();
  return {
    uses24hourClock: calendar?.uses24hourClock ?? undefined,
    firstWeekday: calendar?.firstWeekday ?? undefined,
  };
}
