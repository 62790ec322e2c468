import type { ScheduleItem } from '@/core';
import type { SyncBatch, SyncEntity } from '@/data/schemas';
import type { CloudLog } from './cloudLog';
import { mergeEntity } from './mergeEntity';

const eventOf = (entity: SyncEntity | null | undefined): ScheduleItem | undefined =>
  entity?.kind === 'event' && entity.value.itemType === 'event' ? entity.value : undefined;

/** Applies a batch to the cloud data and gives the ids of the operations that came too late for it. */
export function applyBatch(log: CloudLog, { operations }: SyncBatch, deviceId: string): string[] {
  const sentEvents = new Map(
    operations.flatMap(({ entity }) => {
      const event = eventOf(entity);
      return event ? [[event.id, event]] : [];
    }),
  );
  /** An event that the cloud holds, or that comes with this batch. */
  const findEvent = (id: string): ScheduleItem | undefined => {
    const known = log.newest('event', id);
    return known ? eventOf(known.entity) : sentEvents.get(id);
  };
  const isOrphan = ({ kind, value }: SyncEntity): boolean =>
    kind === 'event' && Boolean(value.linkedEventId) && !findEvent(value.linkedEventId ?? '');

  return operations.flatMap(({ operationId, kind, entityId, entity: sent, baseRevision }) => {
    const last = log.newest(kind, entityId);
    const isDeleted = last?.entity === null;
    if (!sent) {
      if (!isDeleted) log.append({ kind, entityId, entity: null, operationId, deviceId }, last);
      return [];
    }
    if (isDeleted || isOrphan(sent)) return [operationId];
    const entity = last?.entity
      ? mergeEntity(log.startOf(kind, entityId, baseRevision, deviceId), sent, last.entity, findEvent)
      : sent;
    const version = { kind, entityId, entity, operationId, deviceId };
    log.append(entity === sent ? version : { ...version, sent }, last);
    return [];
  });
}
