import type { NotificationPlan } from '@/core';
import { t } from '@/i18n';
import type { AlarmPermission, AlarmReason, AlarmReconcileResult } from '../alarms/deviceAlarms';
import { alarmScheduleKey } from './notificationFor';

/** What became of the reminders that should ring as alarms. */
export interface AlarmOutcome {
  alarmCount: number;
  /** The alarms in force, by `alarmScheduleKey`. */
  scheduledAlarmKeys: string[];
  /** Those that come as notifications in their place. */
  fallbackAlarmKeys: string[];
  alarmPermission: AlarmPermission;
  alarmReason: AlarmReason | null;
  /** Alarms for which the phone has no room yet. */
  alarmOmitted: number;
  alarmError: string | null;
}

const errorKeys = {
  'app-version': 'alarm.error.appVersion',
  permission: 'alarm.error.permission',
  'schedule-error': 'alarm.error.scheduleFailed',
} as const;

export function alarmOutcome(result: AlarmReconcileResult, plan: NotificationPlan): AlarmOutcome {
  const { permission, reason, count } = result;
  const isSet = reason === null;
  return {
    alarmCount: count,
    scheduledAlarmKeys: isSet ? plan.entries.map(alarmScheduleKey) : [],
    fallbackAlarmKeys: [],
    alarmPermission: permission,
    alarmReason: reason,
    alarmOmitted: isSet ? plan.omitted : 0,
    alarmError: isSet || plan.entries.length === 0 ? null : t(errorKeys[reason]),
  };
}
