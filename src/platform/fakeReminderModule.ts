import type {
  AlarmEntry,
  AlarmPermission,
  GuardStatus,
  ReminderModule,
  SettingPage,
  StandingReminder,
} from './reminderContract';

/** A phone as the module sees it; tests change it as its user would. */
export interface FakePhoneState extends GuardStatus {
  brand: string;
  alarms: AlarmPermission;
  /** What the user answers when asked for alarms. */
  alarmsAnswer: AlarmPermission;
}

export interface FakeReminderModule extends ReminderModule {
  phone: FakePhoneState;
  /** The alarms ahead. */
  alarms(): readonly AlarmEntry[];
  /** Every alarm that has rung so far. */
  rung(): readonly AlarmEntry[];
  /** The alarms that ring or were snoozed. */
  ringing(): readonly StandingReminder[];
  /** The ordinary notifications that would be shown late after a restart. */
  remembered(): readonly StandingReminder[];
  /** The settings' pages that were opened. */
  opened: SettingPage[];
  /** Operations that fail, and pages that can't be opened. */
  failing: Set<keyof ReminderModule | SettingPage>;
}

export const plainPhone: FakePhoneState = {
  brand: 'google',
  notifications: true,
  exactAlarm: true,
  fullScreen: true,
  battery: true,
  sdk: 34,
  alarms: 'granted',
  alarmsAnswer: 'granted',
};

const isSame = (one: StandingReminder, other: StandingReminder): boolean =>
  one.id === other.id && one.fireAt === other.fireAt;

/** The native module's whole contract without a phone. */
export function createFakeReminderModule(
  phone: FakePhoneState = { ...plainPhone },
  now: () => number = Date.now,
): FakeReminderModule {
  let ahead: readonly AlarmEntry[] = [];
  let tests: readonly AlarmEntry[] = [];
  const rung: AlarmEntry[] = [];
  let ringing: readonly StandingReminder[] = [];
  let remembered: readonly StandingReminder[] = [];
  const opened: SettingPage[] = [];
  const failing: FakeReminderModule['failing'] = new Set();

  const check = (operation: keyof ReminderModule): void => {
    if (failing.has(operation)) throw new Error(`Fails: ${operation}`);
  };
  /** Lets those ring whose time has come. */
  const passTime = (): void => {
    const due = ahead.filter(({ fireAt }) => fireAt <= now());
    rung.push(...due);
    ringing = [...ringing, ...due];
    ahead = ahead.filter(({ fireAt }) => fireAt > now());
  };

  return {
    phone,
    opened,
    failing,
    alarms() {
      passTime();
      return [...ahead, ...tests];
    },
    rung() {
      passTime();
      return rung;
    },
    ringing() {
      passTime();
      return ringing;
    },

    remembered: () => remembered,

    brand: () => phone.brand,
    async status() {
      check('status');
      const { notifications, exactAlarm, fullScreen, battery, sdk } = phone;
      return { notifications, exactAlarm, fullScreen, battery, sdk };
    },
    async open(setting) {
      check('open');
      if (failing.has(setting)) return 'unavailable';
      opened.push(setting);
      return 'opened';
    },
    async testAlarm(entry) {
      check('testAlarm');
      tests = [entry];
    },
    async permission(request) {
      check('permission');
      if (request && phone.alarms !== 'granted') phone.alarms = phone.alarmsAnswer;
      return phone.alarms;
    },
    async reconcile(entries, standing) {
      check('reconcile');
      passTime();
      ringing = ringing.filter((alarm) => standing.some((other) => isSame(other, alarm)));
      ahead = entries.filter((entry) => entry.fireAt > now() || !rung.some((other) => isSame(other, entry)));
      return entries.length;
    },
    async remember(notifications) {
      check('remember');
      remembered = notifications;
    },
    async clear() {
      check('clear');
      remembered = [];
      ahead = [];
      tests = [];
      ringing = [];
    },
  };
}
