import { describe, expect, it } from 'vitest';
import { clearDeviceSettings, deviceResetKey, type ResetSteps, resetDevice } from './deviceReset';
import { createPreferencesStore } from './preferencesStore';

const KEY = 'wrenfold:preferences:v1';
const stored = { mode: 'system', zone: 'Asia/Shanghai', weekStart: 1 };

/** A store over a map whose writes can be made to fail. */
async function open(record?: object) {
  const texts = new Map<string, string>(record ? [[KEY, JSON.stringify(record)]] : []);
  const device = { texts, failing: false };
  const store = createPreferencesStore({
    getItem: async (key) => texts.get(key) ?? null,
    setItem: async (key, value) => {
      if (device.failing) throw new Error('disk full');
      texts.set(key, value);
    },
  });
  store.start();
  await store.drained();
  const written = (): unknown => JSON.parse(texts.get(KEY) ?? 'null');
  return { store, device, written, shown: () => store.snapshot().preferences };
}

it.each([
  [undefined, { onboardingComplete: false, welcomeComplete: false, wideDays: 7 }],
  [stored, { onboardingComplete: true, welcomeComplete: true }],
  [
    { ...stored, onboardingComplete: false },
    { onboardingComplete: false, welcomeComplete: false },
  ],
  [{ ...stored, usageProfile: 'mixed' }, { usageProfile: 'personal' }],
])('reads %o', async (record, expected) => {
  const { store, shown } = await open(record);
  expect(store.snapshot()).toMatchObject({ ready: true, error: null });
  expect(shown()).toMatchObject(expected);
});

it.each([{ zone: 'Mars/Base' }, { weekStart: undefined }, { wideDays: 4 }, { recentZones: ['UTC', ''] }])(
  'never touches a record that holds %o',
  async (broken) => {
    const { store, written, shown } = await open({ ...stored, ...broken });
    const before = written();
    store.setPreferences({ wideDays: 3 });
    await expect(store.savePreferences({ wideDays: 3 })).rejects.toThrow();
    await store.drained();
    expect([written(), shown().wideDays]).toEqual([before, 7]);
    expect(store.snapshot().error).toBeTruthy();
  },
);

it('keeps fields of newer versions and drops the former theme', async () => {
  const { store, written } = await open({ ...stored, themePack: 'old', future: [1] });
  await store.savePreferences({ haptics: false });
  expect(written()).toMatchObject({ future: [1], haptics: false });
  expect(written()).not.toHaveProperty('themePack');
});

it('never shows an older value again while quick changes are being written', async () => {
  const { store, device, shown } = await open();
  const seen: number[] = [];
  store.subscribe(() => seen.push(shown().wideDays));
  store.setPreferences({ wideDays: 3 });
  store.setPreferences({ wideDays: 5 });
  await store.drained();
  expect(new Set(seen.slice(1))).toEqual(new Set([5]));
  device.failing = true;
  store.setPreferences({ wideDays: 7 });
  await store.drained();
  expect([shown().wideDays, Boolean(store.snapshot().error)]).toEqual([7, true]);
  await expect(store.savePreferences({ haptics: false })).rejects.toThrow('disk full');
  expect(shown().haptics).toBe(true);
});

describe('a device reset', () => {
  const steps = (log: string[], failing?: string): ResetSteps => {
    const step = (name: string) => async () => {
      log.push(name);
      if (name === failing) throw new Error(name);
    };
    return {
      beginReset: step('begin'),
      signOut: step('signOut'),
      stopSync: step('stopSync'),
      pendingWrites: [step('drain')],
      resetRepository: step('repository'),
      clearDeviceFiles: step('files'),
      clearNotifications: step('notifications'),
      clearSettings: step('settings'),
    };
  };

  it('runs its steps in order and stops at the first failure', async () => {
    const log: string[] = [];
    await resetDevice(steps(log));
    expect(log.join()).toBe('begin,signOut,stopSync,drain,repository,files,notifications,settings');
    log.length = 0;
    await expect(resetDevice(steps(log, 'stopSync'))).rejects.toThrow('stopSync');
    expect(log.join()).toBe('begin,signOut,stopSync');
  });

  it('clears the settings and its own mark last', async () => {
    const keys = new Set([
      KEY,
      deviceResetKey,
      'wrenfold:local:v1',
      'wrenfold.install.v1',
      'zolvi.update.snooze.v1',
    ]);
    const removed: string[] = [];
    await clearDeviceSettings({
      allKeys: async () => [...keys],
      removeItems: async (names) => void removed.push(...names),
      removeItem: async (name) => void removed.push(name),
    });
    expect(removed).toEqual([KEY, deviceResetKey]);
  });
});
