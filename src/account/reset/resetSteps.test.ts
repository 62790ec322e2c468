import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { event } from '@/core/testItems';
import { localRepository, longTexts } from '@/data';
import * as keyValue from '@/platform/keyValue';
import { systemNotifications } from '@/platform/notifications';
import { openDatabase } from '@/platform/sqlite';
import { keepDatabasesIn } from '@/platform/sqlite.node';
import { deviceResetKey, resetDevice } from '@/preferences';
import { accountController } from '@/session/account';
import { syncEngine } from '@/sync';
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

  /** Whether the sync still ran when the last writes were waited for. */
  const done: boolean[] = [];
  vi.spyOn(systemNotifications, 'cancelAll').mockRejectedValueOnce(new Error('busy'));
  const steps = resetSteps([async () => done.push(syncEngine.snapshot().online)]);
  await expect(resetDevice(steps)).rejects.toThrow('busy');
  expect(await keyValue.getItem(deviceResetKey)).toBe('1');
  await resetDevice(steps);

  expect(done).toEqual([false, false]);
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

it('replaces database files that are damaged', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'wrenfold-'));
  keepDatabasesIn(folder);
  for (const name of ['wrenfold.db', 'wrenfold-days.db'])
    writeFileSync(join(folder, name), 'damaged '.repeat(1000));
  await expect(localRepository.read()).rejects.toThrow('not a database');

  await resetDevice(resetSteps([]));
  await localRepository.saveSchedule([event()]);
  keepDatabasesIn(folder); // opens the file anew, as a next start would
  const stored = await (await openDatabase('wrenfold.db')).all('SELECT payload FROM local_repository_state');
  expect(String(stored[0]?.payload)).toContain(event().title);
  keepDatabasesIn();
  rmSync(folder, { recursive: true });
});

it('leaves nothing of the schedule or the chat to read in the database files', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'wrenfold-'));
  keepDatabasesIn(folder);
  const words = ['王女士复诊', '刘先生'];
  const readable = () => {
    const files = readdirSync(folder).map((name) => readFileSync(join(folder, name), 'utf8'));
    return words.filter((word) => files.some((file) => file.includes(word)));
  };
  await localRepository.clearAll();
  await localRepository.saveSchedule([event({ title: '王女士复诊' })]);
  await longTexts.setItem('chat', '刘先生的体检报告'.repeat(5000));
  expect(readable()).toEqual(words);
  await resetDevice(resetSteps([]));
  expect(readable()).toEqual([]);
  keepDatabasesIn();
  rmSync(folder, { recursive: true });
});
