export { AlarmToggle, type AlarmToggleProps } from './alarms/AlarmToggle';
export { alarmPermission } from './alarms/deviceAlarms';
export { ReminderCheckPage } from './check/ReminderCheckPage';
export { useMissingReminderSettings } from './check/useMissingReminderSettings';
export { useReminderCheckIntro } from './check/useReminderCheckIntro';
export { clearDeviceNotifications } from './delivery/clearDeviceNotifications';
export { listenForReminderOpens, type ReminderAction } from './opens/listenForReminderOpens';
export { type NotificationReference, notificationReference } from './opens/notificationReference';
export { NotificationProvider, useNotifications } from './status/NotificationProvider';
