import type { NotificationReference, ReminderAction } from '@/reminders';

/** A tap on a reminder that the app has not acted on yet. */
export interface ReminderOpen extends NotificationReference {
  action: ReminderAction;
  /** Called once it was acted on. */
  onAnswered(isStored: boolean): void;
}

/** Only the last page that was asked for is opened, but nothing that the user has done or put off is forgotten. */
export const withOpen = (waiting: readonly ReminderOpen[], open: ReminderOpen): readonly ReminderOpen[] => [
  ...waiting.filter(({ action }) => action !== 'open' || open.action !== 'open'),
  open,
];
