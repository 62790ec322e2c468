import { expect, it } from 'vitest';
import { createLongTexts } from '@/data';
import { openDatabaseFile } from '@/platform/sqlite.node';
import { deviceResetKey } from '@/preferences';
import { createQueue } from '@/state';
import { clearSettings } from './clearSettings';

const review = 'zolvi:chat:review:https://api.example:guest';

function usedSettings() {
  const items = new Map([
    [deviceResetKey, '1'],
    ['wrenfold:preferences:v1', '{}'],
    ['wrenfold.install.v1', 'id'],
  ]);
  const store = {
    allKeys: async () => [...items.keys()],
    removeItems: async (keys: readonly string[]) => {
      for (const key of keys) items.delete(key);
    },
    removeItem: async (key: string) => void items.delete(key),
  };
  return { items, store };
}

it('leaves no proposal of the former user behind', async () => {
  const database = openDatabaseFile(':memory:');
  const texts = createLongTexts({ open: async () => database, queue: createQueue() });
  await texts.setItem(review, '{"proposal":{"title":"王女士复诊"}}');
  const { items, store } = usedSettings();
  await clearSettings(store, texts);
  expect(await texts.getItem(review)).toBeNull();
  expect([...items.keys()]).toEqual(['wrenfold.install.v1']);
});

it('leaves the reset pending when they could not be cleared', async () => {
  const { items, store } = usedSettings();
  const full = {
    clear: async () => {
      throw new Error('disk full');
    },
  };
  await expect(clearSettings(store, full)).rejects.toThrow('disk full');
  expect(items.has(deviceResetKey)).toBe(true);
});
