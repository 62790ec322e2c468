import type { ScheduleItem } from '@/core';
import { t } from '@/i18n';

/** What a reminder is called while its event, whose title it may follow, is being edited. */
export const reminderTitle = (
  { title, titleFromEvent }: Pick<ScheduleItem, 'title' | 'titleFromEvent'>,
  eventTitle: string,
): string => (titleFromEvent ? eventTitle.trim() || t('editor.untitledEvent') : title);
