import { expect, it, vi } from 'vitest';
import { createReminderCheck, itemsOf, type ReminderCheckDependencies } from './reminderCheckStore';

const allowed = { sdk: 35, notifications: true, exactAlarm: true, fullScreen: true, battery: true };

const redmi: ReminderCheckDependencies = {
  deviceBrand: () => 'Redmi',
  guardStatus: async () => allowed,
  openSetting: async () => 'opened',
  scheduleTestAlarm: async () => true,
  notificationPermission: async () => 'granted',
  testNotification: async () => undefined,
  readState: async () => ({ seen: true, confirmed: [] }),
  keepState: () => undefined,
  onForeground: () => () => undefined,
  onAllowed: () => undefined,
  now: () => 0,
};

it('counts a setting that the app cannot see as on only after the user said yes', async () => {
  let comeBack = (): void => undefined;
  const keepState = vi.fn();
  const check = createReminderCheck({
    ...redmi,
    keepState,
    onForeground: (listener) => {
      comeBack = listener;
      return () => undefined;
    },
  });
  const open = (): string[] => itemsOf(check.snapshot()).flatMap(({ key, done }) => (done ? [] : key));
  const visit = async (key: string): Promise<void> => {
    const item = itemsOf(check.snapshot()).find((each) => each.key === key);
    if (item) await check.open(item);
    comeBack();
  };
  check.start();
  await vi.waitFor(() => expect(open()).toEqual(['autostart', 'lockScreen']));

  await visit('autostart');
  expect(check.snapshot().asking).toBe('autostart');
  check.answer(false);
  expect(open()).toEqual(['autostart', 'lockScreen']);
  expect(keepState).not.toHaveBeenCalled();

  await visit('lockScreen');
  check.answer(true);
  expect(open()).toEqual(['autostart']);
  expect(keepState).toHaveBeenCalledExactlyOnceWith({ seen: true, confirmed: ['lockScreen'] });
});

it('leads to the page on which reminders are switched on again, though the app may notify', async () => {
  const openSetting = vi.fn(redmi.openSetting);
  const guardStatus = async () => ({ ...allowed, notifications: false });
  const check = createReminderCheck({ ...redmi, guardStatus, openSetting });
  check.start();
  await vi.waitFor(() => expect(itemsOf(check.snapshot())).not.toEqual([]));
  const [notifications] = itemsOf(check.snapshot());
  if (notifications) await check.open(notifications);
  expect(openSetting).toHaveBeenCalledExactlyOnceWith('notifications');
});
