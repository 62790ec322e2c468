import { expect, it, vi } from 'vitest';
import type { AccountController, DeletionRecord } from '@/session';
import { createDeletionRecords } from '@/session/deletionRecords';
import { testAccount } from '@/session/testAccount';
import { createPublished } from '@/state';
import { createDeletionWatch } from './deletionWatch';

type Snapshot = ReturnType<AccountController['snapshot']>;

it('follows a deletion until it is complete, and shows it to nobody else', async () => {
  const disk = new Map<string, string>();
  const records = createDeletionRecords({
    getItem: async (key) => disk.get(key) ?? null,
    setItem: async (key, value) => void disk.set(key, value),
    removeItem: async (key) => void disk.delete(key),
  });
  const receipt = { receipt: 'r'.repeat(32), onlineCompletedAt: null };
  await records.rememberDeletion({ ...receipt, state: 'accepted' }, 'li');

  const guest: Snapshot = {
    ready: true,
    generation: 1,
    account: null,
    status: 'guest',
    error: '',
    pendingSetupUserId: null,
  };
  const account = createPublished(guest);
  const asked: string[] = [];
  const watch = createDeletionWatch({
    account,
    records,
    service: {
      checkDeletion: async (name) => {
        asked.push(name);
        await records.updateSavedDeletion({ ...receipt, state: 'complete' });
        return null;
      },
    },
  });
  const shown = (): DeletionRecord['state'] | undefined => watch.snapshot()?.state;
  const stop = watch.start();
  await vi.waitFor(() => expect(shown()).toBe('complete'));

  account.set({ ...guest, generation: 2, account: testAccount() });
  expect(shown()).toBeUndefined();
  await watch.drained();
  account.set({ ...guest, generation: 3 });
  await watch.drained();
  expect([shown(), asked]).toEqual([undefined, [receipt.receipt]]);
  stop();
});
