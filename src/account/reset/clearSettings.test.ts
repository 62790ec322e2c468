import { expect, it } from 'vitest';
import { deviceResetKey } from '@/preferences';
import { clearSettings } from './clearSettings';

const review = 'zolvi:chat:review:https://api.example:guest';
const emptyReview = { proposal: null, selected: {}, checks: {} };

const storeOf = (items: Map<string, string>, setItem: (key: string, value: string) => Promise<void>) => ({
  allKeys: async () => [...items.keys()],
  setItem,
  removeItems: async (keys: readonly string[]) => {
    for (const key of keys) items.delete(key);
  },
  removeItem: async (key: string) => void items.delete(key),
});

const stored = () =>
  new Map([
    [deviceResetKey, '1'],
    [review, '{"proposal":{"title":"王女士复诊"}}'],
    ['wrenfold:preferences:v1', '{}'],
    ['wrenfold.install.v1', 'id'],
  ]);

it('leaves no proposal of the former user behind', async () => {
  const items = stored();
  await clearSettings(storeOf(items, async (key, value) => void items.set(key, value)));
  expect(Object.fromEntries(items)).toEqual({
    [review]: JSON.stringify(emptyReview),
    'wrenfold.install.v1': 'id',
  });
});

it('leaves the reset pending when a review could not be emptied', async () => {
  const items = stored();
  const full = storeOf(items, async () => {
    throw new Error('disk full');
  });
  await expect(clearSettings(full)).rejects.toThrow('disk full');
  expect(items.has(deviceResetKey)).toBe(true);
});
