import {
  discardDayPhoto,
  hasSyncPhoto,
  localRepository,
  readSyncPhoto,
  saveSyncPhoto,
  syncUUID,
} from '@/data';
import { readNetwork } from '@/platform/network';
import { accountController } from '@/session';
import { SyncEngine } from '../engine/SyncEngine';
import { syncTransport } from '../transport/syncTransport';

/** The app's one sync. */
export const syncEngine = new SyncEngine({
  repository: localRepository,
  transport: syncTransport,
  id: syncUUID,
  readPhoto: readSyncPhoto,
  savePhoto: saveSyncPhoto,
  hasPhoto: hasSyncPhoto,
  discardPhoto: discardDayPhoto,
  access: () => {
    const { account, generation } = accountController.snapshot();
    return { userId: account?.user.id ?? null, generation };
  },
});

/** Looks at the network anew and runs; ends with the run and never fails. */
export async function refreshSyncConnection(): Promise<void> {
  // What the phone can't tell stays as it was last known.
  await readNetwork().then(
    (online) => syncEngine.setOnline(online),
    () => undefined,
  );
  await syncEngine.sync(true);
}
