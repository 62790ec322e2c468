import { type EntityKey, entityKey, type OutboxBatch, type SavedCopy, type SharedState } from '@/data';
import { type KnownVersions, openBatchMerge } from '@/data/merge/batchMerge';
import type { SyncEntity, SyncStatusReply } from '@/data/schemas';
import {
  applyCloud,
  type CloudSnapshot,
  liveEntities,
  noCopy,
  nothingRead,
  shownAtOnce,
  snapshot,
} from './cloudSnapshot';
import { lateCopies } from './lateCopies';
import { openLostReminders } from './lostReminders';
import { changesNothing, openOutrun } from './outrunChanges';
import { files, photosOf } from './photoTransfer';
import { applyProjection } from './project';
import { withSavedCopies } from './savedCopies';
import type { SyncTools, UserAccess } from './syncTools';

/**
 * A user's unsent changes as new ones on top of another set of cloud data, which keep what others changed there. What
 * was sent without an answer, and changed by others since, is not made once more: where it differs it becomes a copy.
 */
function rebasedOutbox(
  before: SharedState,
  userId: string,
  epoch: string,
  cloud: Pick<CloudSnapshot, 'changes' | 'held'>,
  id: () => string,
  unanswered: ReadonlySet<string>,
): { outbox: OutboxBatch[]; copies: SavedCopy[] } {
  const { outbox, baseline } = before;
  const { changes, held } = cloud;
  const lostReminders = openLostReminders(before, (key) => !held.has(key) && !changes.get(key)?.entity, id);
  const at = new Date().toISOString();
  const copies: SavedCopy[] = [];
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
  const isOutrun = openOutrun(before, cloud, unanswered, versions.startOf);
  const rebased = outbox.flatMap((batch): OutboxBatch[] => {
    if (batch.ownerId !== userId) return [];
    const changed = [...batch.operations, ...lostReminders(batch.operations)];
    const mergedVersion = openBatchMerge(changed, versions);
    const entities = changed.map(
      (operation) => operation.entity && mergedVersion(operation, operation.entity),
    );
    if (isOutrun(batch)) {
      const lost = changed.filter(
        ({ kind, entityId }, index) =>
          !changesNothing(entities[index] ?? null, versions.newest(kind, entityId)),
      );
      const lostIds = lost.map(({ operationId }) => operationId);
      copies.push(...lateCopies(before, batch, lostIds, at));
      for (const { kind, entityId, entity } of changed) made.set(entityKey(kind, entityId), entity);
      return [];
    }
    const operations = changed.map((operation, index) => {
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
  return { outbox: rebased, copies: withSavedCopies(before.conflicts, copies, at) };
}

/** Ties the user's own data on this device to the account's present cloud data. */
export async function rebind(
  tools: SyncTools,
  access: UserAccess,
  { epoch }: Pick<SyncStatusReply, 'epoch'>,
  unanswered: ReadonlySet<string>,
): Promise<void> {
  const { id } = tools.d;
  const { userId } = access;
  const { media, binding } = await tools.read(access);
  // A device that never had the account's data has nothing to compare with them: it takes them in as changes.
  const cloud = binding ? await snapshot(tools, access, epoch) : nothingRead;
  // A photo that can't be had keeps only days waiting.
  await files(tools, access, photosOf(liveEntities(cloud)), media).catch(() => tools.guard(access));
  await tools.transaction(access, (state, before) => {
    const { outbox, copies } = rebasedOutbox(before, userId, epoch, cloud, id, unanswered);
    state.conflicts = copies;
    state.deviceId = id();
    state.outbox = outbox;
    state.sequence = outbox.reduce((count, { operations }) => count + operations.length, 0);
    const { ready, cursor } = shownAtOnce(cloud, before.media);
    applyCloud(state, noCopy, ready, true);
    state.binding = { userId, epoch, cursor, lastSuccess: null };
    const { baseline, heldCloud } = state;
    applyProjection(state, before, { baseline, heldCloud, outbox });
  });
}
