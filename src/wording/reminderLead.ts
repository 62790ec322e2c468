import { DAY_MINUTES } from '@/core';
import { t } from '@/i18n';

const HOUR = 60;

export interface ReminderLead {
  unit: 'start' | 'days' | 'hours' | 'minutes';
  count: number;
}

/** How long before a start a reminder comes, in the largest unit that divides it. */
export function reminderLead(minutes: number): ReminderLead {
  if (minutes === 0) return { unit: 'start', count: 0 };
  if (minutes % DAY_MINUTES === 0) return { unit: 'days', count: minutes / DAY_MINUTES };
  if (minutes % HOUR === 0) return { unit: 'hours', count: minutes / HOUR };
  return { unit: 'minutes', count: minutes };
}

const labels = {
  days: 'reminder.offset.daysBefore',
  hours: 'reminder.offset.hoursBefore',
  minutes: 'reminder.offset.minutesBefore',
} as const;

/** What a linked reminder is called by its time; without minutes it has a time of its own. */
export function reminderLabel(minutes?: number): string {
  if (minutes === undefined) return t('reminder.offset.specificTime');
  const { unit, count } = reminderLead(minutes);
  return unit === 'start' ? t('reminder.offset.atStart') : t(labels[unit], { count });
}
