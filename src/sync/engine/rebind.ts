import { type EntityKey, entityKey, type OutboxBatch, type SharedState } from '@/data';
import { type KnownVersions, openBatchMerge } from '@/data/merge/batchMerge';
import type { SyncEntity, SyncStatusReply } from '@/data/schemas';
import { applyCloud, type CloudSnapshot, liveEntities, snapshot } from './cloudSnapshot';
import { files, photosOf } from './photoTransfer';
import { applyProjection } from './project';
import type { SyncTools, UserAccess } from './syncTools';

/** A user's unsent changes as new ones on top of another set of cloud data, which keep what others changed there. */
export function rebasedOutbox(
  { outbox, baseline }: Pick<SharedState, 'outbox' | 'baseline'>,
  userId: string,
  epoch: string,
  { changes }: Pick<CloudSnapshot, 'changes'>,
  id: () => string,
): OutboxBatch[] {
  const newIds = new Map<string | null, string>();
  let deviceSequence = 0;
  /** What the user has made of each item so far, on the data that the device knew and on the new ones. */
  const made = new Map<EntityKey, SyncEntity | null>();
  const merged = new Map<EntityKey, SyncEntity | null>();
  const versions: KnownVersions = {
    startOf: ({ kind, entityId }) => {
      const key = entityKey(kind, entityId);
      return made.get(key) ?? baseline[key]?.entity ?? null;
    },
    newest: (kind, entityId) => {
      const key = entityKey(kind, entityId);
      return merged.has(key) ? merged.get(key) : changes.get(key)?.entity;
    },
  };
  return outbox.flatMap((batch) => {
    if (batch.ownerId !== userId) return [];
    const mergedVersion = openBatchMerge(batch.operations, versions);
    const entities = batch.operations.map(
      (operation) => operation.entity && mergedVersion(operation, operation.entity),
    );
    const operations = batch.operations.map((operation, index) => {
      const key = entityKey(operation.kind, operation.entityId);
      const entity = entities[index] ?? null;
      made.set(key, operation.entity);
      merged.set(key, entity);
      const operationId = id();
      const predecessorId = newIds.get(operation.predecessorId) ?? null;
      newIds.set(operation.operationId, operationId);
      deviceSequence += 1;
      return {
        ...operation,
        entity,
        operationId,
        predecessorId,
        baseRevision: changes.get(key)?.revision ?? 0,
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
    const outbox = rebasedOutbox(before, userId, epoch, cloud, id);
    state.deviceId = id();
    state.outbox = outbox;
    state.sequence = outbox.reduce((count, { operations }) => count + operations.length, 0);
    applyCloud(state, before, cloud, true);
    state.binding = { userId, epoch, cursor: cloud.waterline, lastSuccess: null };
    const { baseline, heldCloud } = state;
    applyProjection(state, before, { baseline, heldCloud, outbox });
  });
}
