import type { NotificationEntry } from '@/core';
import type { NotificationRequest } from '@/platform/notificationContract';
import { notificationFor, REMINDER_PREFIX } from './notificationFor';

export interface NotificationChanges {
  cancelled: string[];
  scheduled: NotificationRequest[];
}

/**
 * What leads from the listed notifications to those of the plan. Others than reminders stay, and so does one that is
 * only late: phones may deliver minutes after the time, when it is no longer in the plan. One that has changed is not
 * cancelled but replaced: an app that ends in between would leave none.
 */
export function notificationChanges(
  listed: readonly NotificationRequest[],
  planned: readonly NotificationEntry[],
  isOnlyLate: (request: NotificationRequest) => boolean,
): NotificationChanges {
  const missing = new Map(planned.map((entry) => [entry.id, notificationFor(entry)]));
  const cancelled: string[] = [];
  for (const request of listed) {
    const { id, data } = request;
    if (!id.startsWith(REMINDER_PREFIX)) continue;
    const next = missing.get(id);
    if (!next) {
      if (!isOnlyLate(request)) cancelled.push(id);
    } else if (next.data?.fingerprint === data?.fingerprint) missing.delete(id);
  }
  return { cancelled, scheduled: [...missing.values()] };
}
