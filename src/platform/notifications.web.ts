import { fakePhone } from './fakePhone.web';
import { createMemoryNotifications } from './memoryNotifications';
import type { NotificationPermission, SystemNotifications } from './notificationContract';

const LOOK_MS = 1000;

const supported = 'Notification' in window;

const permissionOf = (permission: globalThis.NotificationPermission): NotificationPermission =>
  permission === 'default' ? 'undetermined' : permission;

const permission = async (): Promise<NotificationPermission> =>
  supported ? permissionOf(Notification.permission) : 'denied';

/** Shows notifications that come due while the page is open. */
function createBrowserNotifications(): SystemNotifications {
  const notifications = createMemoryNotifications({
    permission,
    // Browsers hold an unasked question against the page: it waits for a press.
    requestPermission: async () =>
      supported && navigator.userActivation?.isActive
        ? permissionOf(await Notification.requestPermission())
        : permission(),
    show({ id, title, body }) {
      try {
        const shown = new Notification(title, { body, tag: id });
        shown.onclick = () => {
          window.focus();
          notifications.tap(id);
        };
      } catch {
        // Browsers on phones have the name, but show nothing for a page.
      }
    },
  });
  const deliverDue = async (): Promise<void> => {
    for (const { id, fireAt } of await notifications.scheduled()) {
      if (fireAt <= Date.now()) notifications.fire(id);
    }
  };
  if (supported) setInterval(() => void deliverDue(), LOOK_MS);
  return notifications;
}

export const systemNotifications: SystemNotifications = fakePhone
  ? fakePhone.notifications
  : createBrowserNotifications();
