import { configureCalendarText, configureClockLocale, formatMinute, parseDateKey } from '@/core';
import { intlLocale, translator } from './appTranslator';

// The core's own texts and clock times follow the app from here on, so this loads before any of them is made.
configureClockLocale(intlLocale);
configureCalendarText(translator.t, intlLocale);

/** Formatters are slow to make, so each distinct set of options keeps its own. */
const dateFormatters = new Map<string | undefined, Intl.DateTimeFormat>();
const numberFormatters = new Map<string, Intl.NumberFormat>();

function dateFormatter(options: Intl.DateTimeFormatOptions | undefined): Intl.DateTimeFormat {
  const key = options && JSON.stringify(options);
  let formatter = dateFormatters.get(key);
  if (!formatter) {
    formatter = new Intl.DateTimeFormat(intlLocale, options);
    dateFormatters.set(key, formatter);
  }
  return formatter;
}

/** Compares texts without regard to letter case and accents. */
export const collator = new Intl.Collator(intlLocale, { sensitivity: 'base' });

/** The text of an instant, in the device's zone unless the options name one. */
export const formatDate = (instant: Date | number, options?: Intl.DateTimeFormatOptions): string =>
  dateFormatter(options).format(instant);

export const formatDateParts = (
  instant: Date | number,
  options?: Intl.DateTimeFormatOptions,
): Intl.DateTimeFormatPart[] => dateFormatter(options).formatToParts(instant);

/** The text of a date key: always its own calendar day, whatever the device's zone. */
export const formatDay = (key: string, options?: Intl.DateTimeFormatOptions): string =>
  formatDate(parseDateKey(key), { ...options, timeZone: 'UTC' });

/** A minute of the day as a clock time. */
export const formatClock = (minute: number, clock: '24h' | '12h' = '24h'): string =>
  formatMinute(minute, clock);

export function formatNumber(value: number, options: Intl.NumberFormatOptions = {}): string {
  const key = JSON.stringify(options);
  let formatter = numberFormatters.get(key);
  if (!formatter) {
    formatter = new Intl.NumberFormat(intlLocale, options);
    numberFormatters.set(key, formatter);
  }
  return formatter.format(value);
}
