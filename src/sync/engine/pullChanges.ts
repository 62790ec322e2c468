import { holdNewerChanges } from '@/data';
import type { SyncStatusReply } from '@/data/schemas';
import { applyCloud, cloudCopyAfter, snapshot } from './cloudSnapshot';
import { cloudPhotos, files } from './photoTransfer';
import { applyProjection } from './project';
import type { SyncTools, UserAccess } from './syncTools';

/** Takes in what changed in the cloud since the last run. */
export async function pullChanges(
  tools: SyncTools,
  access: UserAccess,
  { epoch }: Pick<SyncStatusReply, 'epoch'>,
): Promise<void> {
  const read = await tools.read(access);
  let cloud = await snapshot(tools, access, epoch, read.binding?.cursor ?? 0, false);
  // What could not be read until now has lost its place in the lists: all of them are read anew.
  const full = [...cloud.changes.keys()].some((key) => key in read.heldCloud);
  if (full) cloud = await snapshot(tools, access, epoch);
  await files(tools, access, cloudPhotos(cloudCopyAfter(read, cloud, full).baseline), read.media);
  await tools.transaction(access, (state, before) => {
    if (!before.binding) return;
    applyCloud(state, before, cloud, full);
    const { baseline, heldCloud } = state;
    const outbox = holdNewerChanges(state) ? state.outbox : before.outbox;
    applyProjection(state, before, { baseline, heldCloud, outbox });
    state.binding = {
      ...before.binding,
      cursor: cloud.waterline,
      lastSuccess: outbox.length === 0 ? new Date().toISOString() : before.binding.lastSuccess,
    };
  });
}
