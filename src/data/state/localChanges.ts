import type { SyncEntity, SyncOperation } from '@/data/schemas';
import { sameJson } from '../json/sameJson';
import { type EntityKey, entityKey, type LocalState, type OutboxBatch, type SharedState } from './localState';
import { entitiesByKey } from './syncEntities';

/** Gives every photo that a day shows for the first time the id by which sync knows it. */
const addMediaRecords = (state: LocalState, createId: () => string): void => {
  const ownerId = state.sourceOwnerId;
  const known = new Set(state.media.flatMap((record) => (record.ownerId === ownerId ? [record.uri] : [])));
  for (const { photoUri } of state.days) {
    if (!photoUri || known.has(photoUri)) continue;
    known.add(photoUri);
    state.media = [...state.media, { id: createId(), uri: photoUri, ownerId }];
  }
};

/** The last waiting change of each entity. */
export const lastOperations = (outbox: readonly OutboxBatch[]): Map<EntityKey, string> =>
  new Map(
    outbox.flatMap(({ operations }) =>
      operations.map(({ kind, entityId, operationId }) => [entityKey(kind, entityId), operationId] as const),
    ),
  );

const without = <T>(records: readonly T[], shared: readonly T[]): readonly T[] => {
  if (records === shared) return [];
  const known = new Set(shared);
  return records.filter((record) => !known.has(record));
};

/** The state's records without those that it shares with the other one: they can't have changed. */
const ownEntities = (state: SharedState, other: SharedState): Map<EntityKey, SyncEntity> => {
  const { categories, events, days, media, sourceOwnerId } = state;
  // What sync knows of a day depends on the photos, too.
  const samePhotos = media === other.media && sourceOwnerId === other.sourceOwnerId;
  return entitiesByKey({
    media,
    sourceOwnerId,
    categories: without(categories, other.categories),
    events: without(events, other.events),
    days: samePhotos ? without(days, other.days) : days,
  });
};

/**
 * Queues the difference between two states for the cloud, as one batch at the end of the later state's outbox. Returns
 * whether there was any.
 */
export const prepareLocalChange = (
  before: SharedState,
  after: LocalState,
  createId: () => string,
  clientModifiedAt: string,
): boolean => {
  addMediaRecords(after, createId);
  const old = ownEntities(before, after);
  const current = ownEntities(after, before);
  const changed = [...new Map([...old, ...current])].filter(
    ([key]) => !sameJson(old.get(key), current.get(key)),
  );
  if (changed.length === 0) return false;

  const predecessors = lastOperations(after.outbox);
  const operations = changed.map(([key, { kind, value }]): SyncOperation => {
    const entity = current.get(key) ?? null;
    after.sequence += 1;
    return {
      operationId: createId(),
      entityId: value.id,
      kind,
      action: entity ? 'upsert' : 'delete',
      entity,
      baseRevision: after.baseline[key]?.revision ?? 0,
      predecessorId: predecessors.get(key) ?? null,
      deviceSequence: after.sequence,
      clientModifiedAt,
    };
  });
  const batch: OutboxBatch = {
    batchId: createId(),
    operations,
    ownerId: after.sourceOwnerId,
    epoch: after.binding?.epoch ?? null,
  };
  after.outbox = [...after.outbox, batch];
  return true;
};
