import { expect, it } from 'vitest';
import { createFakeReminderModule, plainPhone } from '@/platform/fakeReminderModule';
import type { AlarmPermission } from '@/platform/reminderContract';
import { createAlarmAccess } from './alarmAccess';
import { createDeviceAlarms } from './deviceAlarms';

function open(alarms: AlarmPermission, alarmsAnswer: AlarmPermission = 'granted') {
  const module = createFakeReminderModule({ ...plainPhone, alarms, alarmsAnswer });
  let comeBack = (): void => undefined;
  const opened: string[] = [];
  const access = createAlarmAccess({
    ...createDeviceAlarms(module),
    openAppSettings: async () => void opened.push('settings'),
    onForeground(listener) {
      comeBack = listener;
      return () => undefined;
    },
  });
  access.start();
  return { access, module, opened, comeBack: () => comeBack() };
}

it('asks only who has not allowed alarms', async () => {
  const { access } = open('granted');
  await access.check();
  expect(access.snapshot()).toMatchObject({ permission: 'granted', asking: false });
});

it.each<[AlarmPermission, boolean]>([
  ['granted', true],
  ['denied', false],
])('the question ends with the answer: %s', async (answer, isAllowed) => {
  const { access } = open('notDetermined', answer);
  await access.check();
  expect(access.snapshot().asking).toBe(true);
  expect(await access.allow()).toBe(isAllowed);
  expect(access.snapshot()).toMatchObject({ permission: answer, asking: false, busy: false });
});

it('who once refused is led to the settings, and no longer asked on return', async () => {
  const { access, module, opened, comeBack } = open('denied');
  await access.check();
  await access.allow();
  expect(opened).toEqual(['settings']);
  expect(access.snapshot().asking).toBe(true);
  module.phone.alarms = 'granted';
  comeBack();
  await expect.poll(() => access.snapshot().asking).toBe(false);
});

it('tells what went wrong', async () => {
  const { access, module } = open('notDetermined');
  await access.check();
  module.failing.add('permission');
  await access.allow();
  expect(access.snapshot()).toMatchObject({ error: '无法申请闹钟权限，请重试。', busy: false });
  await access.check();
  expect(access.snapshot().error).toBe('无法检查闹钟权限，请重试。');
});

it('the app asks for notifications itself, before the pages for alarms open', async () => {
  const module = createFakeReminderModule({ ...plainPhone, alarms: 'notDetermined' });
  const asked: AlarmPermission[] = [];
  const { alarmPermission } = createDeviceAlarms(module, async () => asked.push(module.phone.alarms));
  expect([await alarmPermission(), await alarmPermission(true)]).toEqual(['notDetermined', 'granted']);
  expect(asked).toEqual(['notDetermined']);
});
