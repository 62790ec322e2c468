import { followingBranchId, type OperationTarget, type ScheduleItem } from '@/core';
import type { B2Change, B2Execution, B2ScheduleOperation } from '@/data/schemas';

type Operations = Pick<B2Execution, 'operations' | 'dayOperations' | 'customerChanges'>;

export const isCustomerChange = ({ kind }: B2Change): boolean => kind === 'customer' || kind === 'followUp';

/** Changing a series from one occurrence on makes an item of its own. */
export const savedItemId = ({ target, afterEvent }: B2Change): string | undefined =>
  target?.scope === 'following' ? followingBranchId(target.itemId, target.occurrenceKey) : afterEvent?.id;

/** What is to be created; a reminder that was asked for with a change of a series belongs to what that makes. */
function createdItem(
  { linkedTo, afterEvent }: B2Change,
  changes: readonly B2Change[],
): ScheduleItem | undefined {
  const event = linkedTo ? changes.find(({ id }) => id === linkedTo) : undefined;
  return afterEvent && event ? { ...afterEvent, linkedEventId: savedItemId(event) } : afterEvent;
}

function scheduleOperation(change: B2Change, changes: readonly B2Change[]): B2ScheduleOperation[] {
  const { id, action, target, afterEvent } = change;
  if (action === 'create') {
    const after = createdItem(change, changes);
    return after ? [{ id, action, after }] : [];
  }
  if (!target) return [];
  if (action === 'delete') return [{ id, action, target }];
  return afterEvent ? [{ id, action, target, after: afterEvent }] : [];
}

/** What a device does to carry out changes: events before the reminders that belong to them. */
export function operationsOf(changes: readonly B2Change[]): Operations {
  const ordered = [
    ...changes.filter(({ linkedTo }) => !linkedTo),
    ...changes.filter(({ linkedTo }) => linkedTo),
  ];
  return {
    operations: ordered.flatMap((change) =>
      change.kind === 'event' || change.kind === 'reminder' ? scheduleOperation(change, changes) : [],
    ),
    dayOperations: ordered.flatMap(({ id, kind, beforeDay = null, afterDay = null }) =>
      kind === 'day' && (beforeDay || afterDay) ? [{ id, before: beforeDay, after: afterDay }] : [],
    ),
    customerChanges: ordered.flatMap((change) => (isCustomerChange(change) ? [change.id] : [])),
  };
}

/** The stored items that changes aim at. */
export const targetsOf = (changes: readonly B2Change[]): OperationTarget[] =>
  changes.flatMap(({ target }) => target ?? []);
