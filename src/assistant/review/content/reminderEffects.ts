import { applyOperationPlan, type PlanOperation } from '@/core';
import type { B2Change, B2Proposal } from '@/data/schemas';
import { type LinkedReminderEffect, linkedReminderEffects } from '@/editor';

/**
 * What a change of a saved item does to the reminders that belong to it; null when that can't be told, since the
 * change itself could not be made.
 */
export function reminderEffects(change: B2Change, proposal: B2Proposal): LinkedReminderEffect[] | null {
  const { id, candidate, target, beforeEvent, afterEvent, action } = change;
  if (!candidate || !target || !beforeEvent) return [];
  const { expectedEvents } = proposal;
  const operation: PlanOperation | null =
    action === 'delete'
      ? { id, action: 'delete', target }
      : afterEvent
        ? { id, action: 'update', target, after: afterEvent }
        : null;
  if (!operation) return [];
  try {
    const after = applyOperationPlan(expectedEvents, {
      executionId: 'preview',
      planId: proposal.id,
      version: proposal.version,
      operations: [operation],
      expected: expectedEvents,
    });
    return linkedReminderEffects({ ...candidate, target }, expectedEvents, after);
  } catch {
    return null;
  }
}
