import { t } from '@/i18n';
import { createPublished, type Readable } from '@/state';
import type { AlarmPermission, DeviceAlarms } from './deviceAlarms';

export interface AlarmAccess {
  /** As it was last read; null before that. */
  permission: AlarmPermission | null;
  /** The user is asked to allow alarms. */
  asking: boolean;
  busy: boolean;
  error: string | null;
}

export interface AlarmAccessDependencies extends Pick<DeviceAlarms, 'alarmPermission'> {
  openAppSettings(): Promise<void>;
  onForeground(listener: () => void): () => void;
}

export interface AlarmAccessStore extends Readable<AlarmAccess> {
  /** Follows the permission until the returned function is called. */
  start(): () => void;
  /** Looks whether alarms can ring, and asks the user to allow them when they can't. */
  check(): Promise<void>;
  /** The user agrees; true once alarms can ring. */
  allow(): Promise<boolean>;
  notNow(): void;
}

/** Sees to it that the phone lets alarms ring. */
export function createAlarmAccess(dependencies: AlarmAccessDependencies): AlarmAccessStore {
  const { alarmPermission, openAppSettings, onForeground } = dependencies;
  const access = createPublished<AlarmAccess>({ permission: null, asking: false, busy: false, error: null });
  const publish = (change: Partial<AlarmAccess>): void => access.set({ ...access.snapshot(), ...change });
  /** Whoever has allowed alarms, here or in the settings, is asked no longer. */
  const keep = (permission: AlarmPermission): void =>
    publish({ permission, ...(permission === 'granted' && { asking: false }) });

  return {
    snapshot: access.snapshot,
    subscribe: access.subscribe,
    start() {
      let isFollowing = true;
      const read = (): void => {
        alarmPermission().then(
          (permission) => isFollowing && keep(permission),
          () => undefined, // turning the switch on reads it again, and tells
        );
      };
      read();
      const stop = onForeground(read);
      return () => {
        isFollowing = false;
        stop();
      };
    },

    async check() {
      publish({ error: null });
      try {
        const permission = await alarmPermission();
        publish({ permission, asking: permission !== 'granted' });
      } catch {
        publish({ error: t('reminder.alarm.checkFailed') });
      }
    },

    async allow() {
      publish({ busy: true, error: null });
      try {
        if (access.snapshot().permission === 'denied') {
          await openAppSettings();
          return false;
        }
        const permission = await alarmPermission(true);
        publish({ permission, asking: false });
        return permission === 'granted';
      } catch {
        publish({ error: t('reminder.alarm.requestFailed') });
        return false;
      } finally {
        publish({ busy: false });
      }
    },

    notNow: () => publish({ asking: false, error: null }),
  };
}
