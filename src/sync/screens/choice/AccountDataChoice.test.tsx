import { act, render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { createPublished, useStore } from '@/state';
import { AppWindow } from '@/testing/AppWindow';
import { idleView, type SyncView } from '../../engine/syncView';
import { AccountDataChoiceContent } from './AccountDataChoiceContent';

const choice = { localCount: 2, cloudCount: 3 };
const view = createPublished<SyncView>({
  ...idleView,
  online: true,
  status: 'awaiting-account-choice',
  choice,
});
vi.mock('../../provider/syncEngine', () => ({ refreshSyncConnection: async () => undefined }));
vi.mock('../../provider/useCloudSync', () => ({
  useCloudSync: () => ({ ...useStore(view), engine: view, setChoicePresented: () => undefined }),
}));

it("keeps the user until the account's schedule is there, and not for its photos", async () => {
  const onComplete = vi.fn();
  render(<AccountDataChoiceContent onComplete={onComplete} />, { wrapper: AppWindow });
  await act(async () => view.set({ ...view.snapshot(), status: 'syncing', choice: null }));
  expect(onComplete).not.toHaveBeenCalled();
  await act(async () => view.set({ ...view.snapshot(), lastSuccess: '2026-12-24T09:00:00.000Z' }));
  expect(onComplete).toHaveBeenCalledOnce();
});
