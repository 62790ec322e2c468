import type { ScheduleItem } from '@/core';
import type { NotificationPermission } from '@/platform/notificationContract';
import type { AlarmPermission, AlarmReason } from '../alarms/deviceAlarms';
import type { NotificationReconcileResult } from '../delivery/delivery';

/** What the phone will deliver, as far as the last run knows. */
export interface NotificationStatus {
  permission: NotificationPermission | 'loading';
  /** The reminders that come as notifications. */
  count: number;
  alarmCount: number;
  /** The alarms in force, by `alarmScheduleKey`. */
  scheduledAlarmKeys: readonly string[];
  /** Those that come as notifications in their place. */
  fallbackAlarmKeys: readonly string[];
  alarmReason: AlarmReason | null;
  alarmPermission: AlarmPermission | 'loading';
  /** Reminders for which the phone has no room yet. */
  omitted: number;
  /** Reminders at a time that the clock skips. */
  skipped: number;
  /** Up to when every reminder is set. */
  coverageUntil: number | null;
  error: string | null;
}

export const firstStatus: NotificationStatus = {
  permission: 'loading',
  count: 0,
  alarmCount: 0,
  scheduledAlarmKeys: [],
  fallbackAlarmKeys: [],
  alarmReason: null,
  alarmPermission: 'loading',
  omitted: 0,
  skipped: 0,
  coverageUntil: null,
  error: null,
};

export const statusAfter = (result: NotificationReconcileResult): NotificationStatus => ({
  permission: result.permission,
  count: result.count,
  alarmCount: result.alarmCount,
  scheduledAlarmKeys: result.scheduledAlarmKeys,
  fallbackAlarmKeys: result.fallbackAlarmKeys,
  alarmReason: result.alarmReason,
  alarmPermission: result.alarmPermission,
  omitted: result.omitted + result.alarmOmitted,
  skipped: result.skipped,
  coverageUntil: result.permission === 'granted' ? result.coverageUntil : null,
  error: result.alarmError,
});

/** Whether every reminder of the schedule reached the phone in the way that its user chose. */
export const isDelivered = (
  { permission, entries, alarmPermission, alarmError }: NotificationReconcileResult,
  events: readonly ScheduleItem[],
): boolean =>
  (entries.length === 0 || permission === 'granted') &&
  (alarmPermission === 'granted' || !events.some(({ alarm }) => alarm)) &&
  alarmError === null;
