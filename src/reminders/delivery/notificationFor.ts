import type { DateKey, NotificationEntry, OccurrenceKey } from '@/core';
import type { NotificationRequest } from '@/platform/notificationContract';
import { followUpCategory } from './reminderButtons';

export const REMINDER_CHANNEL = 'zolvi-reminders';

/** Begins the id of every notification that the schedule asks for. */
export const REMINDER_PREFIX = 'wf:event:';

/** What a delivered reminder tells of itself when it is tapped. */
export type NotificationPayload = {
  eventId: string;
  occurrenceDate: DateKey;
  occurrenceKey: OccurrenceKey;
  /** The whole entry as text: a later run sees by it whether anything changed. */
  fingerprint: string;
};

/** Names an alarm by what the user notices of it. */
export const alarmScheduleKey = ({
  id,
  fireAt,
  title,
}: Pick<NotificationEntry, 'id' | 'fireAt' | 'title'>): string => JSON.stringify([id, fireAt, title]);

/** The system's notification for a planned reminder. */
export function notificationFor(entry: NotificationEntry): NotificationRequest {
  const { id, title, body, fireAt, eventId, occurrenceDate, occurrenceKey } = entry;
  const data: NotificationPayload = {
    eventId,
    occurrenceDate,
    occurrenceKey,
    fingerprint: JSON.stringify(entry),
  };
  return {
    id,
    title,
    body,
    data,
    ...(entry.completable && { category: followUpCategory(entry) }),
    channel: REMINDER_CHANNEL,
    fireAt,
  };
}
