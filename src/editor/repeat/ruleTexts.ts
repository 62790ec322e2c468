import type {
  ClockFormat,
  DateKey,
  RepeatInstance,
  RepeatRule,
  ScheduleConflict,
  SchedulePattern,
  Weekday,
} from '@/core';
import { dateLabel, formatDay, t } from '@/i18n';
import { type ItemKind, timeText } from '@/wording';
import { joinedList } from '../joinedList';
import { skippedTime } from './skippedTime';

/** One line of the next occurrences; those that a clock change leaves out say so. */
export function previewText(
  instance: RepeatInstance,
  item: ItemKind,
  zone: string,
  clock: ClockFormat,
): string {
  const line = {
    date: dateLabel(instance.date, { weekday: 'short', month: 'short', day: 'numeric' }),
    time: timeText(instance, item, clock),
  };
  return skippedTime(instance.date, instance.startMinute, zone, item.allDay)
    ? t('repeat.preview.occurrenceSkipped', line)
    : t('repeat.preview.occurrence', line);
}

export const reminderTitlesText = (titles: readonly string[]): string =>
  titles.length === 0 ? t('repeat.remove.noLinkedReminders') : joinedList(titles);

export function endingText({ until, count }: RepeatRule): string {
  if (until) return dateLabel(until, { month: 'short', day: 'numeric', year: 'numeric' });
  return count ? t('repeat.end.afterCount', { count }) : t('repeat.end.never');
}

/** The core names a schedule by its id; the page numbers them. */
function numbered(side: string, patterns: readonly SchedulePattern[]): string {
  const index = patterns.findIndex(({ id }) => side.startsWith(`${id} `));
  const pattern = patterns[index];
  return pattern ? t('repeat.schedule.number', { number: index + 1 }) + side.slice(pattern.id.length) : side;
}

export function conflictText(
  { kind, date, first, second }: ScheduleConflict,
  patterns: readonly SchedulePattern[],
): string {
  const day = date
    ? dateLabel(date, { weekday: 'short', month: 'short', day: 'numeric' })
    : t('repeat.conflicts.calendarPattern');
  return [
    t('repeat.conflicts.line', { kind, date: day }),
    numbered(first, patterns),
    numbered(second, patterns),
  ].join('\n');
}

/** 1 January 2023 was a Sunday. */
const weekdayDate = (weekday: Weekday): DateKey => `2023-01-0${weekday + 1}`;

export const weekdayText = (weekday: Weekday, width: 'long' | 'short'): string =>
  formatDay(weekdayDate(weekday), { weekday: width });

export function weekdaysText(weekdays: readonly Weekday[]): string {
  const names = weekdays.map((weekday) => weekdayText(weekday, 'long'));
  const item = names.pop();
  if (item === undefined) return '';
  return names.length === 0 ? item : t('repeat.weekdays.join', { list: joinedList(names), item });
}
