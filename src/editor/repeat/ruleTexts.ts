import {
  type ClockFormat,
  type DateKey,
  type RepeatInstance,
  type RepeatRule,
  type ScheduleConflict,
  type SchedulePattern,
  skippedTime,
  type Weekday,
} from '@/core';
import { dateLabel, formatDay, t } from '@/i18n';
import { type ItemKind, timeText } from '@/wording';
import { joinedList } from '../joinedList';

/** A line for each of the next occurrences; those that a clock change leaves out say so. */
export function previewTexts(
  instances: readonly RepeatInstance[],
  item: ItemKind,
  zone: string,
  clock: ClockFormat,
): string[] {
  const years = new Set(instances.map(({ date }) => date.slice(0, 4)));
  const year = years.size > 1 ? 'numeric' : undefined;
  return instances.map((instance) => {
    const { date, startMinute } = instance;
    const line = {
      date: dateLabel(date, { weekday: 'short', month: 'short', day: 'numeric', year }),
      time: timeText(instance, item, clock),
    };
    return !item.allDay && skippedTime(date, startMinute, zone)
      ? t('repeat.preview.occurrenceSkipped', line)
      : t('repeat.preview.occurrence', line);
  });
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
