import { addDays, type ClockFormat, type DateKey, type WeekStart, weekDates } from '@/core';
import { t } from '@/i18n';
import type { ShareWindow } from './freeTime';
import { shortDate, timeRange } from './wording';

export interface ShareMessageOptions {
  /** "zh", or the app's own language. */
  language: string;
  zoneName: string;
  today: DateKey;
  weekStart: WeekStart;
  format: ClockFormat;
}

type Week = 'this' | 'next' | 'none';

/** The week in which all the times lie, as people would call it. */
function weekOf(windows: readonly ShareWindow[], { today, weekStart }: ShareMessageOptions): Week {
  const startOf = (date: DateKey): DateKey | undefined => weekDates(date, weekStart)[0];
  const weeks = new Set(windows.map(({ date }) => startOf(date)));
  if (weeks.size !== 1) return 'none';
  if (weeks.has(startOf(today))) return 'this';
  return weeks.has(startOf(addDays(today, 7))) ? 'next' : 'none';
}

const CHINESE_WEEKS: Readonly<Record<Week, string>> = { this: '这周', next: '下周', none: '' };
const CHINESE_WEEKDAYS = '一二三四五六日';

const chineseDate = (date: DateKey): string => {
  const weekday = CHINESE_WEEKDAYS[weekDates(date, 1).indexOf(date)];
  return `${Number(date.slice(5, 7))}月${Number(date.slice(8))}日 周${weekday}`;
};

/** A message in Chinese for somebody who is written to in Chinese, whatever the app's language. */
function chineseMessage(windows: readonly ShareWindow[], options: ShareMessageOptions): string[] {
  const { zoneName, format } = options;
  const isOne = windows.length === 1;
  const week = CHINESE_WEEKS[weekOf(windows, options)];
  return [
    `我${week}${isOne ? '这个' : '这几个'}时间方便（${zoneName}）：`,
    ...windows.map(({ date, start, end }) => `• ${chineseDate(date)} ${timeRange(start, end, format)}`),
    isOne ? '这个时间你方便吗？' : '你看哪个时间合适？',
  ];
}

/** The message that offers times to somebody. It tells nothing of what stands in the schedule. */
export function shareMessage(windows: readonly ShareWindow[], options: ShareMessageOptions): string {
  if (options.language === 'zh') return chineseMessage(windows, options).join('\n');
  const { zoneName: zone, format } = options;
  const count = windows.length;
  return [
    t('ask.share.intro', { count, week: weekOf(windows, options), zone }),
    ...windows.map(({ date, start, end }) =>
      t('ask.share.line', { date: shortDate(date), time: timeRange(start, end, format) }),
    ),
    t('ask.share.closing', { count }),
  ].join('\n');
}
