import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react';
import { localRepository, useSchedule } from '@/data';
import { openAppSettings } from '@/platform/appSettings';
import { watchForeground } from '@/platform/foreground';
import { usePreferences, useRunningStore } from '@/preferences';
import { whenIdle } from '@/state';
import { alarmPermission } from '../alarms/deviceAlarms';
import { delivery } from '../delivery/delivery';
import { createNotificationStore, type NotificationView } from './notificationStore';

const NotificationContext = createContext<NotificationView | null>(null);

const createStore = () =>
  createNotificationStore({
    ...delivery,
    alarmPermission,
    markNotifications: localRepository.markNotifications,
    watchForeground,
    openAppSettings,
  });

/** Keeps the phone's reminders in step with the schedule. */
export const NotificationProvider = ({ children }: PropsWithChildren) => {
  const { events, ready, error } = useSchedule();
  const { zone, timeFormat } = usePreferences();
  const [store] = useState(createStore);
  const view = useRunningStore(store);
  const isReadable = ready && error === null;
  // The change that made them new is drawn first.
  useEffect(
    () => whenIdle(() => store.follow(isReadable ? { events, zone, timeFormat } : null)),
    [store, isReadable, events, zone, timeFormat],
  );
  return <NotificationContext value={view}>{children}</NotificationContext>;
};

export const useNotifications = (): NotificationView => {
  const view = useContext(NotificationContext);
  if (!view) throw new Error('NotificationProvider missing');
  return view;
};
