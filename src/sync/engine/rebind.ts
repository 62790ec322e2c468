import { entityKey, type OutboxBatch } from '@/data';
import type { SyncStatusReply } from '@/data/schemas';
import { applyCloud, type CloudSnapshot, liveEntities, snapshot } from './cloudSnapshot';
import { files, photosOf } from './photoTransfer';
import { applyProjection } from './project';
import type { SyncTools, UserAccess } from './syncTools';

/** A user's unsent changes as new ones on top of another set of cloud data. */
export function rebasedOutbox(
  outbox: readonly OutboxBatch[],
  userId: string,
  epoch: string,
  { changes }: Pick<CloudSnapshot, 'changes'>,
  id: () => string,
): OutboxBatch[] {
  const newIds = new Map<string | null, string>();
  let deviceSequence = 0;
  return outbox.flatMap((batch) => {
    if (batch.ownerId !== userId) return [];
    const operations = batch.operations.map((operation) => {
      const operationId = id();
      const predecessorId = newIds.get(operation.predecessorId) ?? null;
      newIds.set(operation.operationId, operationId);
      deviceSequence += 1;
      return {
        ...operation,
        operationId,
        predecessorId,
        baseRevision: changes.get(entityKey(operation.kind, operation.entityId))?.revision ?? 0,
        deviceSequence,
      };
    });
    return [{ ...batch, batchId: id(), epoch, operations }];
  });
}

/** Ties the user's own data on this device to the account's present cloud data. */
export async function rebind(
  tools: SyncTools,
  access: UserAccess,
  { epoch }: Pick<SyncStatusReply, 'epoch'>,
): Promise<void> {
  const { id } = tools.d;
  const { userId } = access;
  const cloud = await snapshot(tools, access, epoch);
  const { media } = await tools.read(access);
  await files(tools, access, photosOf(liveEntities(cloud)), media);
  await tools.transaction(access, (state, before) => {
    const outbox = rebasedOutbox(before.outbox, userId, epoch, cloud, id);
    state.deviceId = id();
    state.outbox = outbox;
    state.sequence = outbox.reduce((count, { operations }) => count + operations.length, 0);
    applyCloud(state, before, cloud, true);
    state.binding = { userId, epoch, cursor: cloud.waterline, lastSuccess: null };
    const { baseline, heldCloud } = state;
    applyProjection(state, before, { baseline, heldCloud, outbox });
  });
}
