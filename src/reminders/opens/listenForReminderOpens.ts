import type { NotificationResponse, SystemNotifications } from '@/platform/notificationContract';
import { systemNotifications } from '@/platform/notifications';
import { DONE_ACTION, SNOOZE_ACTION } from '../delivery/reminderButtons';

/** What the user wants of a delivered reminder. */
export type ReminderAction = 'open' | 'done' | 'snooze';

const actions = new Map<string | null, ReminderAction>([
  [null, 'open'],
  [DONE_ACTION, 'done'],
  [SNOOZE_ACTION, 'snooze'],
]);

const keyOf = ({ id, deliveredAt, action }: NotificationResponse): string =>
  `${id}:${deliveredAt}:${action ?? ''}`;

/**
 * Calls back for each tap on a reminder, also for the one that started the app, until the returned function is called.
 * The notification stays until the promise is kept: when that fails, its button can be pressed again.
 */
export function listenForReminderOpens(
  onOpen: (payload: unknown, action: ReminderAction) => Promise<void>,
  notifications: SystemNotifications = systemNotifications,
): () => void {
  const handled = new Set<string>();
  let isListening = true;

  const handle = async (response: NotificationResponse): Promise<void> => {
    const key = keyOf(response);
    const action = actions.get(response.action);
    if (!isListening || handled.has(key) || !action) return;
    handled.add(key);
    try {
      await onOpen(response.data, action);
    } catch {
      handled.delete(key);
      return;
    }
    if (action !== 'open') await notifications.dismiss(response.id).catch(() => undefined); // it was heard all the same
    // A later tap may have taken its place, and must outlast a sudden end of the app.
    const last = lastResponse();
    if (last && keyOf(last) === key) notifications.forgetLastResponse();
  };

  const lastResponse = (): NotificationResponse | null => {
    try {
      return notifications.lastResponse();
    } catch {
      return null; // then there is none to act on
    }
  };

  const stop = notifications.onResponse((response) => void handle(response));
  const first = lastResponse();
  if (first) void handle(first);
  return () => {
    isListening = false;
    stop();
  };
}
