import type { NotificationEntry } from '@/core';
import { t } from '@/i18n';
import type { NotificationCategory } from '@/platform/notificationContract';

/** The buttons of a delivered reminder that can be done. */
export const DONE_ACTION = 'zolvi.done';
export const SNOOZE_ACTION = 'zolvi.snooze';

const CONTACT = 'zolvi-contact';
const TASK = 'zolvi-task';

/** Which buttons a reminder gets: a customer was contacted, a task is done. */
export const followUpCategory = ({ customerId }: Pick<NotificationEntry, 'customerId'>): string =>
  customerId ? CONTACT : TASK;

const category = (id: string, kind: 'contact' | 'task'): NotificationCategory => ({
  id,
  actions: [
    { id: DONE_ACTION, title: t('followUp.mark', { kind }) },
    { id: SNOOZE_ACTION, title: t('followUp.snooze.notification') },
  ],
});

export const followUpButtons = (): NotificationCategory[] => [
  category(CONTACT, 'contact'),
  category(TASK, 'task'),
];
