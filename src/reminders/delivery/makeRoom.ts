import type { SystemNotifications } from '@/platform/notificationContract';
import { REMINDER_PREFIX } from './notificationFor';

/**
 * Android shows 25 notifications of an app at a time, newer ones 50, and drops every further one without a sound. The
 * others are left to those that come until the app is opened again.
 */
const MOST_SHOWN = 10;

/** Takes old reminders off the screen, where many users never clear them away, so that the next ones can show. */
export async function makeRoom(notifications: Pick<SystemNotifications, 'shown' | 'dismiss'>): Promise<void> {
  const reminders = (await notifications.shown()).filter(({ id }) => id.startsWith(REMINDER_PREFIX));
  const latestFirst = reminders.sort((a, b) => b.deliveredAt - a.deliveredAt);
  for (const { id } of latestFirst.slice(MOST_SHOWN)) await notifications.dismiss(id);
}
