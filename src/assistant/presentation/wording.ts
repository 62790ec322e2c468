import { type ClockFormat, DAY_MINUTES, type DateKey } from '@/core';
import { formatClock, formatDay, formatNumber, type TextKey, t } from '@/i18n';

/** The clock text of a minute; the end of a day reads 24:00, never 00:00. */
export function clock(minute: number, format: ClockFormat): string {
  if (minute < DAY_MINUTES) return formatClock(minute, format);
  return format === '24h' ? '24:00' : formatClock(0, format);
}

export const timeRange = (start: number, end: number, format: ClockFormat): string =>
  t('ask.time.range', { start: clock(start, format), end: clock(end, format) });

/** "1.5 小时", or a dash for nothing. */
export function shortHours(minutes: number): string {
  if (!minutes) return '–';
  if (minutes < 60) return t('ask.duration.minutes', { minutes });
  return t('ask.duration.hours', { hours: formatNumber(Math.round((minutes / 60) * 10) / 10) });
}

export const shortDate = (date: DateKey): string =>
  formatDay(date, { weekday: 'short', month: 'short', day: 'numeric' });

/** A date that may lie in another year. */
export const fullDate = (date: DateKey): string =>
  formatDay(date, { year: 'numeric', weekday: 'short', month: 'short', day: 'numeric' });

/** What is empty is left out. */
type Parts = readonly (string | undefined | false)[];

const join = (key: TextKey, parts: Parts): string =>
  parts.reduce<string>(
    (first, second) => (first && second ? t(key, { first, second }) : first || second || ''),
    '',
  );

export const dotJoin = (parts: Parts): string => join('ask.list.dot', parts);

export const commaJoin = (parts: readonly string[]): string => join('ask.list.comma', parts);

/** For texts that are read out. */
export const a11yJoin = (parts: Parts): string => join('common.a11yJoin', parts);

/** The language in which a reply is written. */
export const replyLanguage = (text: string): 'zh' | 'en' => (/[\u3400-\u9fff]/.test(text) ? 'zh' : 'en');
