import { type EntityKey, entityKey, type OutboxBatch, type SharedState } from '@/data';

/**
 * The outbox with every batch held back that waits on a blocked one: as a later change of the same item, or as the
 * reminder of an event that the cloud doesn't have yet. Sent, it would be undone by the older change that stays. The
 * same list when there is none.
 */
export function blockWaiting(
  outbox: readonly OutboxBatch[],
  baseline: SharedState['baseline'],
): readonly OutboxBatch[] {
  const blocked = new Set<EntityKey>();
  const waits = ({ operations }: OutboxBatch): boolean =>
    operations.some(({ kind, entityId, entity }) => {
      const eventId = entity?.kind === 'event' ? entity.value.linkedEventId : undefined;
      const eventKey = entityKey('event', eventId ?? '');
      return blocked.has(entityKey(kind, entityId)) || (blocked.has(eventKey) && !baseline[eventKey]?.entity);
    });
  let isAnyMarked = false;
  const marked = outbox.map((batch) => {
    const isWaiting = batch.blocked === undefined && blocked.size > 0 && waits(batch);
    if (batch.blocked === undefined && !isWaiting) return batch;
    for (const { kind, entityId } of batch.operations) blocked.add(entityKey(kind, entityId));
    isAnyMarked ||= isWaiting;
    return isWaiting ? { ...batch, blocked: 'DEPENDENCY_BLOCKED' } : batch;
  });
  return isAnyMarked ? marked : outbox;
}
