import { isDateKey, type OccurrenceKey, occurrenceKeyDate } from '@/core';

const MAX_KEY = 180;

/** The item and the one time of it that a reminder was about. */
export interface NotificationReference {
  id: string;
  key: OccurrenceKey;
}

/** Reads what a tapped notification says of itself; null when it isn't one of the schedule's. */
export function notificationReference(payload: unknown): NotificationReference | null {
  if (typeof payload !== 'object' || payload === null) return null;
  const id: unknown = Reflect.get(payload, 'eventId');
  const key: unknown = Reflect.get(payload, 'occurrenceKey') ?? Reflect.get(payload, 'occurrenceDate');
  if (typeof id !== 'string' || id === '' || typeof key !== 'string' || key.length > MAX_KEY) return null;
  return isDateKey(occurrenceKeyDate(key)) ? { id, key } : null;
}
