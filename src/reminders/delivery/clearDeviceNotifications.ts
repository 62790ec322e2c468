import { systemNotifications } from '@/platform/notifications';
import { clearAlarms, reconcileAlarms } from '../alarms/deviceAlarms';

/** Ends everything that would still remind of this schedule, and takes away what has reminded of it. */
export async function clearDeviceNotifications(): Promise<void> {
  await systemNotifications.cancelAll();
  // Alarms that can't be ended must not lock the next user out of the app.
  await clearAlarms().catch(() => reconcileAlarms([]));
  await systemNotifications.dismissAll();
  await systemNotifications.clearBadge();
  // A tap that was not acted on yet would lead the next user to it.
  systemNotifications.forgetLastResponse();
}
