import type { ClockFormat } from '@/core';

/** An instant whose UTC clock shows a minute of the day. */
export const pickerDate = (minute: number): Date =>
  new Date(Date.UTC(2026, 0, 15, Math.floor(minute / 60), minute % 60));

export const pickerMinute = (time: Date): number => time.getUTCHours() * 60 + time.getUTCMinutes();

const SHORT_NUMBER = /^\d{1,2}$/;

/** The minute of the day that someone typed, or null when it is no time. */
export function inputMinute(
  hourText: string,
  minuteText: string,
  format: ClockFormat,
  half?: 'AM' | 'PM',
): number | null {
  if (!SHORT_NUMBER.test(hourText) || !SHORT_NUMBER.test(minuteText)) return null;
  const [hours, minutes] = [Number(hourText), Number(minuteText)];
  const [least, most] = format === '12h' ? [1, 12] : [0, 23];
  if (hours < least || hours > most || minutes > 59) return null;
  const ofDay = format === '12h' ? (hours % 12) + (half === 'PM' ? 12 : 0) : hours;
  return ofDay * 60 + minutes;
}

/** The locale text of a native picker: the language with its digits and clock. */
export function pickerLocale(locale: string, format: ClockFormat): string {
  const [language = '', extension = ''] = locale.split(/-u-/i);
  const numbers = /(?:^|-)nu-([a-z0-9]+)/i.exec(extension)?.[1];
  const entries = [numbers && `numbers=${numbers}`, `hours=${format === '24h' ? 'h23' : 'h12'}`];
  return `${language.replaceAll('-', '_')}@${entries.filter(Boolean).join(';')}`;
}
