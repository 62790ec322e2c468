import { useStore } from '@/state';
import { syncEngine } from './syncEngine';

/** Whether the account's data are still on their way to a device that never had them: an empty list is none yet. */
export const useFirstSync = (): boolean =>
  useStore(
    syncEngine,
    ({ status, lastSuccess, online }) =>
      online && lastSuccess === null && (status === 'syncing' || status === 'local-only'),
  );
