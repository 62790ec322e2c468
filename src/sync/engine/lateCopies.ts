import type { ScheduleItem } from '@/core';
import { entityKey, type OutboxBatch, type SavedCopy, type SharedState } from '@/data';
import { itemOf } from '@/data/merge/batchMerge';
import { isSame } from '@/data/merge/mergeFields';
import { besideEvent } from '@/data/merge/mergeItem';
import { copiesOf, copyOf } from './savedCopies';

/** Whether all that happened to a linked reminder came from a change of its event. */
function onlyFollows(reminder: ScheduleItem, event: ScheduleItem, { baseline }: SharedState): boolean {
  const stored = itemOf(baseline[entityKey('event', reminder.id)]?.entity);
  const storedEvent = itemOf(baseline[entityKey('event', event.id)]?.entity);
  if (!stored || !storedEvent) return false;
  const { revision, titleFromEvent } = reminder;
  const title = titleFromEvent ? event.title : stored.title;
  return isSame(reminder, { ...stored, ...besideEvent(stored, storedEvent, event), title, revision });
}

/** Whether the last thing that the user did with an item was to delete it. */
const isDeletedHere = ({ outbox }: SharedState, id: string): boolean =>
  outbox
    .flatMap(({ operations }) => operations)
    .filter(({ entityId }) => entityId === id)
    .at(-1)?.action === 'delete';

/**
 * Copies of what came too late for the cloud. An event is kept with all reminders that the device still shows; a
 * reminder that was deleted elsewhere only if it was changed here, and not just its event.
 */
export function lateCopies(
  before: SharedState,
  batch: OutboxBatch,
  operationIds: readonly string[] | undefined,
  at: string,
): SavedCopy[] {
  const copies = copiesOf(batch, operationIds, at).filter(({ entityId }) => !isDeletedHere(before, entityId));
  const late = new Set(copies.map(({ entityId }) => entityId));
  const sentEvents = new Map(
    batch.operations.flatMap(({ entityId, entity }) => {
      const item = itemOf(entity);
      return item && !late.has(entityId) ? [[entityId, item]] : [];
    }),
  );
  const isChanged = ({ entity }: SavedCopy): boolean => {
    const item = itemOf(entity);
    const event = sentEvents.get(item?.linkedEventId ?? '');
    return !item || !event || !onlyFollows(item, event, before);
  };
  const reminders = before.events.filter(
    ({ id, linkedEventId }) => linkedEventId && late.has(linkedEventId) && !late.has(id),
  );
  return [...copies.filter(isChanged), ...reminders.map((value) => copyOf({ kind: 'event', value }, at))];
}
