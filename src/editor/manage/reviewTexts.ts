import {
  type ClockFormat,
  DAY_MINUTES,
  type DateKey,
  formatMinute,
  occurrenceKeyDate,
  type ScheduleItem,
} from '@/core';
import type { CandidateTarget } from '@/data/schemas';
import { dateLabel, t } from '@/i18n';
import { firstDay } from './itemLookup';

export const reviewDate = (date: DateKey): string =>
  dateLabel(date, { weekday: 'short', month: 'short', day: 'numeric' });

/** The date and time of a stored item; a linked reminder comes with its event. */
export function storedWhenText(
  item: ScheduleItem,
  event: ScheduleItem | undefined,
  clock: ClockFormat,
): string {
  const { allDay, itemType, startMinute, duration } = item;
  const end = startMinute + duration;
  const timed = end >= DAY_MINUTES ? 'nextDay' : 'range';
  return t('assistant.review.when', {
    kind: allDay ? 'allDay' : itemType === 'reminder' ? 'start' : timed,
    date: reviewDate(firstDay(item, event)),
    start: formatMinute(startMinute, clock),
    end: formatMinute(end % DAY_MINUTES, clock),
  });
}

/** How much of its item a deletion means. */
export const scopeText = ({ scope, occurrenceKey }: CandidateTarget, { repeat }: ScheduleItem): string =>
  t('assistant.review.appliesTo', {
    action: 'delete',
    scope: scope === 'series' && repeat.frequency === 'none' ? 'item' : scope,
    date: occurrenceKeyDate(occurrenceKey),
  });

export function alertsText(offsets: readonly number[]): string {
  const alerts = offsets
    .map((minutes) => t('assistant.review.alertBefore', { minutes }))
    .reduce((first, second) => t('assistant.listJoin', { first, second }));
  return t('assistant.review.eventAlerts', { action: 'delete', alerts });
}

export function reminderWhenText(reminder: ScheduleItem, clock: ClockFormat): string {
  const { allDay, reminderOffsetMinutes: minutes } = reminder;
  return t('assistant.review.reminderWhen', {
    allDay: allDay ? 'yes' : 'no',
    offset: minutes === undefined ? 'no' : 'yes',
    date: reviewDate(reminder.date),
    time: formatMinute(reminder.startMinute, clock),
    minutes: minutes ?? 0,
  });
}
