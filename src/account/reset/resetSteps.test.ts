import { expect, it } from 'vitest';
import { localRepository } from '@/data';
import * as keyValue from '@/platform/keyValue';
import { openDatabase } from '@/platform/sqlite';
import { deviceResetKey, resetDevice } from '@/preferences';
import { accountController } from '@/session/account';
import { resetSteps } from './resetSteps';

it('empties the device, and after a failure all of it again', async () => {
  const schedule = await openDatabase('wrenfold.db');
  const days = await openDatabase('wrenfold-days.db');
  const before = await localRepository.read();
  const { generation } = accountController.getSnapshot();
  const kept = () => schedule.all('SELECT * FROM schema_migrations');
  expect(await kept()).not.toEqual([]);
  await days.run('INSERT OR REPLACE INTO days_state VALUES (1, ?)', ['{}']);
  await keyValue.setItem('wrenfold:preferences:v1', '{}');

  const done: string[] = [];
  let working = false;
  const others = {
    stopSync: async () => void done.push('sync'),
    clearNotifications: async () => {
      if (!working) throw new Error('busy');
    },
  };
  const steps = resetSteps(others, [async () => done.push('writes')]);
  await expect(resetDevice(steps)).rejects.toThrow('busy');
  expect(await keyValue.getItem(deviceResetKey)).toBe('1');
  working = true;
  await resetDevice(steps);

  expect(done).toEqual(['sync', 'writes', 'sync', 'writes']);
  expect((await keyValue.allKeys()).filter((key) => key.startsWith('wrenfold:'))).toEqual([]);
  expect(await kept()).toEqual([]);
  expect(await days.all('SELECT * FROM days_state')).toEqual([]);
  expect((await localRepository.read()).deviceId).not.toBe(before.deviceId);
  expect(accountController.getSnapshot()).toMatchObject({
    account: null,
    ready: true,
    generation: generation + 2,
  });
});
