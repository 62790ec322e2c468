import { type EntityKey, entityKey, type SharedState } from '@/data';
import { eventOf } from '@/data/merge/batchMerge';
import type { SyncOperation } from '@/data/schemas';

/**
 * Finds, for changes of events that the cloud no longer holds, the reminders that the device still shows with them. They
 * go along: to the cloud, or into the event's saved copy.
 */
export function openLostReminders(
  { events, outbox }: Pick<SharedState, 'events' | 'outbox'>,
  isGone: (key: EntityKey) => boolean,
  id: () => string,
): (operations: readonly SyncOperation[]) => SyncOperation[] {
  const sent = new Set(outbox.flatMap(({ operations }) => operations.map(({ entityId }) => entityId)));
  return (operations) =>
    operations.flatMap((operation) => {
      const event = eventOf(operation.entity);
      if (!event || !isGone(entityKey('event', event.id))) return [];
      const lost = events.filter(({ id, linkedEventId }) => linkedEventId === event.id && !sent.has(id));
      for (const { id } of lost) sent.add(id);
      return lost.map((value) => ({
        ...operation,
        operationId: id(),
        entityId: value.id,
        entity: { kind: 'event', value },
        predecessorId: null,
      }));
    });
}

/**
 * The outbox with the reminders of refused events that were deleted elsewhere. The lists are about to lose them, and a
 * copy is made of the event only when the user tries again. The same outbox when there are none.
 */
export function withLostReminders(
  before: SharedState,
  { baseline }: Pick<SharedState, 'baseline'>,
  id: () => string,
): SharedState['outbox'] {
  const lostReminders = openLostReminders(before, (key) => baseline[key]?.entity === null, id);
  const outbox = before.outbox.map((batch) => {
    const lost = batch.blocked === undefined ? [] : lostReminders(batch.operations);
    return lost.length > 0 ? { ...batch, operations: [...batch.operations, ...lost] } : batch;
  });
  return outbox.some((batch, index) => batch !== before.outbox[index]) ? outbox : before.outbox;
}
