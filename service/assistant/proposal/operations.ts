import type { OperationTarget } from '@/core';
import type { B2Change, B2Execution, B2ScheduleOperation } from '@/data/schemas';

type Operations = Pick<B2Execution, 'operations' | 'dayOperations' | 'customerChanges'>;

export const isCustomerChange = ({ kind }: B2Change): boolean => kind === 'customer' || kind === 'followUp';

function scheduleOperation({ id, action, target, afterEvent }: B2Change): B2ScheduleOperation[] {
  if (action === 'create') return afterEvent ? [{ id, action, after: afterEvent }] : [];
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
      change.kind === 'event' || change.kind === 'reminder' ? scheduleOperation(change) : [],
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
