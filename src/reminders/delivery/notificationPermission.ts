import type { NotificationPermission, SystemNotifications } from '@/platform/notificationContract';
import { systemNotifications } from '@/platform/notifications';

type Rights = Pick<SystemNotifications, 'permission' | 'requestPermission'>;

/** Reads whether notifications are allowed. With `request`, a user who was never asked is asked, by one dialog for all. */
export function createNotificationPermission(notifications: Rights) {
  let asking: Promise<NotificationPermission> | undefined;
  return async (request = false): Promise<NotificationPermission> => {
    const permission = await notifications.permission();
    if (!request || permission !== 'undetermined') return permission;
    asking ??= notifications.requestPermission().finally(() => {
      asking = undefined;
    });
    return asking;
  };
}

export const notificationPermission = createNotificationPermission(systemNotifications);
