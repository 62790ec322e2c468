import { type ClockFormat, formatMinute, type Occurrence } from '@/core';
import { dateLabel, t } from '@/i18n';
import { compareShownTimes, eventPresentation } from '@/wording';

export interface ReminderGroupView {
  title: string;
  subtitle: string;
  rows: { item: Occurrence; summary: string }[];
}

/** What a mark of several reminders lists; null when some of its items are events. */
export function reminderGroupView(
  items: readonly Occurrence[],
  zone: string,
  timeFormat?: ClockFormat,
): ReminderGroupView | null {
  const sorted = [...items].sort(compareShownTimes);
  const [first] = sorted;
  if (!first || sorted.some(({ itemType }) => itemType !== 'reminder')) return null;

  const presentationOf = (item: Occurrence) => eventPresentation(item, zone, timeFormat, { weekday: true });
  const { startDate, summary } = presentationOf(first);
  const isNearby = sorted.some((item) => item.displayStartMinute !== first.displayStartMinute);
  const date = dateLabel(startDate, { weekday: 'short', month: 'short', day: 'numeric' });
  return {
    title: t(isNearby ? 'reminder.group.nearby' : 'reminder.group.atThisTime'),
    subtitle: t('reminder.group.subtitle', {
      kind: 'reminder',
      count: sorted.length,
      when: isNearby ? date : summary,
    }),
    rows: sorted.map((item) => ({
      item,
      summary: t('reminder.group.rowSummary', {
        summary: presentationOf(item).summary,
        delivery: t('reminder.delivery', { kind: item.alarm ? 'alarm' : 'notification' }),
      }),
    })),
  };
}

/** The line under an event that meets others. */
export function overlapDetail(event: Occurrence, timeFormat?: ClockFormat): string {
  const { allDay, displayStartMinute, duration, location, displayContinued } = event;
  const time = allDay
    ? t('common.allDay')
    : t('reminder.group.timeDuration', {
        time: formatMinute(displayStartMinute, timeFormat),
        count: duration,
      });
  const detail = location ? t('reminder.group.withLocation', { detail: time, location }) : time;
  return displayContinued ? t('reminder.group.continued', { detail }) : detail;
}
