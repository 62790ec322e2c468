import { expect, it, vi } from 'vitest';
import { createReminderCheck, itemsOf } from './reminderCheckStore';

const allowed = { sdk: 35, notifications: true, exactAlarm: true, fullScreen: true, battery: true };

it('counts a setting that the app cannot see as on only after the user said yes', async () => {
  let comeBack = (): void => undefined;
  const keepState = vi.fn();
  const check = createReminderCheck({
    deviceBrand: () => 'Redmi',
    guardStatus: async () => allowed,
    openSetting: async () => 'opened',
    scheduleTestAlarm: async () => true,
    notificationPermission: async () => 'granted',
    testNotification: async () => undefined,
    readState: async () => ({ seen: true, confirmed: [] }),
    keepState,
    onForeground: (listener) => {
      comeBack = listener;
      return () => undefined;
    },
    onAllowed: () => undefined,
    now: () => 0,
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
