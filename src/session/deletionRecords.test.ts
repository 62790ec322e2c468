import { expect, it, vi } from 'vitest';
import { createDeletionRecords } from './deletionRecords';
import { apiBaseUrl } from './serviceAddresses';

const key = (version: number) => `wrenfold:deletion:v${version}:${apiBaseUrl}`;
const receipt = (letter: string) =>
  ({ receipt: letter.repeat(64), state: 'accepted', onlineCompletedAt: null }) as const;

function recordsOver(stored: Map<string, string>) {
  const setItem = vi.fn(async (name: string, value: string) => void stored.set(name, value));
  const records = createDeletionRecords({
    getItem: async (name) => stored.get(name) ?? null,
    setItem,
    removeItem: async (name) => void stored.delete(name),
  });
  return { records, setItem };
}

it('takes over the one record of older versions', async () => {
  const done = { ...receipt('a'), state: 'complete', onlineCompletedAt: '2026-01-01T00:00:00.000Z' };
  const stored = new Map([[key(1), JSON.stringify(done)]]);
  const record = { ...done, ownerId: null, dismissed: false, confirmed: true };
  expect(await recordsOver(stored).records.savedDeletions()).toEqual([record]);
  expect([...stored]).toEqual([[key(2), JSON.stringify([record])]]);
});

it("closes the notices of other people's deletions, and writes only when there is one", async () => {
  const { records, setItem } = recordsOver(new Map());
  await Promise.all([
    records.rememberDeletion(receipt('a'), 'u1'),
    records.rememberDeletion(receipt('b'), 'u2'),
  ]);
  await records.hideOtherAccountDeletions('u2');
  await records.hideOtherAccountDeletions('u2');
  expect((await records.savedDeletions()).map(({ dismissed }) => dismissed)).toEqual([true, false]);
  expect(setItem).toHaveBeenCalledTimes(3);
});

it('overwrites no list that it can not read', async () => {
  const stored = new Map([[key(2), '[{"receipt":1}]']]);
  const { records } = recordsOver(stored);
  await expect(records.rememberDeletion(receipt('a'), 'u1')).rejects.toThrow('无法读取账号删除记录');
  expect(stored.get(key(2))).toBe('[{"receipt":1}]');
});
