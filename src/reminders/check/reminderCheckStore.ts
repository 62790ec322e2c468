import { t } from '@/i18n';
import type { AlarmEntry, GuardStatus } from '@/platform/reminderContract';
import { createPublished, type Readable } from '@/state';
import { alarmLabels, type DeviceAlarms } from '../alarms/deviceAlarms';
import type { Delivery } from '../delivery/delivery';
import { type BrandFamily, brandOf, type CheckKey, checkItems, type ReminderCheckItem } from './checkItems';
import type { ReminderCheckState } from './reminderCheckState';

const TEST_SECONDS = 60;

export interface ReminderCheck {
  family: BrandFamily;
  /** Undefined until it was read; null on a phone that doesn't tell. */
  status: GuardStatus | null | undefined;
  /** The settings that the user said are on. */
  confirmed: readonly string[];
  /** The setting of which only the user can say whether it is on now. */
  asking: CheckKey | null;
  /** The test that will come in a minute. */
  testing: 'notification' | 'alarm' | null;
  error: string;
}

export const itemsOf = ({ status, family, confirmed }: ReminderCheck): ReminderCheckItem[] =>
  status ? checkItems(status, family, new Set(confirmed)) : [];

export interface ReminderCheckDependencies
  extends Pick<DeviceAlarms, 'deviceBrand' | 'guardStatus' | 'openSetting' | 'scheduleTestAlarm'>,
    Pick<Delivery, 'notificationPermission' | 'testNotification'> {
  readState(): Promise<ReminderCheckState>;
  keepState(state: ReminderCheckState): void;
  onForeground(listener: () => void): () => void;
  /** Called when the user has allowed notifications. */
  onAllowed(): void;
  now(): number;
}

export interface ReminderCheckStore extends Readable<ReminderCheck> {
  /** Reads the phone's settings, also whenever the user comes back from them, until the returned function is called. */
  start(): () => void;
  /** Leads to where a setting is switched on. */
  open(item: ReminderCheckItem): Promise<void>;
  answer(isOn: boolean): void;
  testNotification(): Promise<void>;
  testAlarm(): Promise<void>;
}

/** Walks through the settings without which a phone delays or drops reminders. */
export function createReminderCheck(dependencies: ReminderCheckDependencies): ReminderCheckStore {
  const { guardStatus, notificationPermission, openSetting, keepState } = dependencies;
  const check = createPublished<ReminderCheck>({
    family: brandOf(dependencies.deviceBrand()),
    status: undefined,
    confirmed: [],
    asking: null,
    testing: null,
    error: '',
  });
  const publish = (change: Partial<ReminderCheck>): void => check.set({ ...check.snapshot(), ...change });
  /** What the user went to switch on, when the app can't see whether they did. */
  let visited: CheckKey | null = null;

  const readStatus = async (): Promise<void> => publish({ status: await guardStatus().catch(() => null) });

  const test = async (
    testing: 'notification' | 'alarm',
    schedule: () => Promise<boolean>,
    error: string,
  ): Promise<void> => {
    publish({ error: '', testing: null });
    publish((await schedule().catch(() => false)) ? { testing } : { error });
  };

  return {
    snapshot: check.snapshot,
    subscribe: check.subscribe,

    start() {
      void readStatus();
      void dependencies.readState().then(({ seen, confirmed }) => {
        publish({ confirmed });
        if (!seen) keepState({ seen: true, confirmed });
      });
      return dependencies.onForeground(() => {
        void readStatus();
        if (visited) publish({ asking: visited });
        visited = null;
      });
    },

    async open({ key, readable, done, setting }) {
      publish({ error: '' });
      try {
        if (key === 'notifications' && (await notificationPermission(true)) === 'granted') {
          dependencies.onAllowed();
          await readStatus();
          // Else those of one kind are off, which only their page can change.
          if (check.snapshot().status?.notifications !== false) return;
        }
        if (!readable && !done) visited = key;
        if ((await openSetting(setting)) !== 'unavailable') return;
      } catch {
        // Told like a page that isn't there.
      }
      publish({ error: t('reminderCheck.error.open') });
    },

    answer(isOn) {
      const { asking, confirmed } = check.snapshot();
      publish({ asking: null });
      if (!isOn || !asking || confirmed.includes(asking)) return;
      const all = [...confirmed, asking];
      publish({ confirmed: all });
      keepState({ seen: true, confirmed: all });
    },

    testNotification: () =>
      test(
        'notification',
        async () => {
          if ((await notificationPermission(true)) !== 'granted') return false;
          await dependencies.testNotification(TEST_SECONDS);
          return true;
        },
        t('notification.error.testNeedsPermission'),
      ),

    testAlarm: () => {
      const alarm: AlarmEntry = {
        id: 'zolvi:test-alarm',
        title: t('reminderCheck.test.alarmTitle'),
        fireAt: dependencies.now() + TEST_SECONDS * 1000,
        ...alarmLabels(),
      };
      return test('alarm', () => dependencies.scheduleTestAlarm(alarm), t('alarm.error.scheduleFailed'));
    },
  };
}
