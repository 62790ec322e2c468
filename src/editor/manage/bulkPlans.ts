import {
  normalizeDeletionTargets,
  type OperationPlan,
  type PlanOperation,
  reviewedDefinitions,
  type ScheduleItem,
} from '@/core';
import type { CandidateOperation } from '@/data/schemas';

type Schedule = readonly ScheduleItem[];

export const newPlanId = (): string => `manage-${Date.now()}-${Math.random().toString(36).slice(2)}`;

/** A retry has the same execution id, so that what was applied once is never applied again. */
export const categoryPlan = (
  planId: string,
  operations: PlanOperation[],
  events: Schedule,
): OperationPlan => ({
  executionId: `${planId}:category`,
  planId: `${planId}-category`,
  version: 1,
  operations,
  expected: reviewedDefinitions(events, operations),
});

/** The deletions that the user looks through before they are made. */
export interface ManageReview {
  /** The schedule that is reviewed. */
  events: Schedule;
  /** Rises with each change of what is reviewed. */
  version: number;
  operations: CandidateOperation[];
}

const reviewedDeletion = ({ id, title, date }: ScheduleItem): CandidateOperation => ({
  operationId: `delete-${id}`,
  action: 'delete',
  status: 'needs_review',
  targetDescription: title,
  linkedOperationId: null,
  reminderOffsetMinutes: null,
  after: null,
  issues: [],
  target: { itemId: id, scope: 'series', occurrenceKey: date },
  targetOptions: [],
});

/** Starts a review of deleting the selected items; linked reminders go with their events. */
export function deletionReview(events: Schedule, selected: Schedule): ManageReview {
  const whole = selected.map(({ id, date }) => ({
    itemId: id,
    scope: 'series' as const,
    occurrenceKey: date,
  }));
  const kept = new Set(normalizeDeletionTargets(events, whole).map(({ itemId }) => itemId));
  return { events, version: 1, operations: selected.filter(({ id }) => kept.has(id)).map(reviewedDeletion) };
}

export const withOperation = (review: ManageReview, changed: CandidateOperation): ManageReview => ({
  ...review,
  version: review.version + 1,
  operations: review.operations.map((operation) =>
    operation.operationId === changed.operationId ? changed : operation,
  ),
});

/** Whether the user has confirmed every deletion. */
export const isReviewed = ({ operations }: ManageReview, ticks: Readonly<Record<string, boolean>>): boolean =>
  operations.length > 0 && operations.every(({ target, operationId }) => target && ticks[operationId]);

export function deletionPlan(planId: string, { events, version, operations }: ManageReview): OperationPlan {
  const targets = operations.flatMap(({ target }) => target ?? []);
  const deletions = normalizeDeletionTargets(events, targets).map(
    (target): PlanOperation => ({ id: `delete-${target.itemId}`, action: 'delete', target }),
  );
  return {
    executionId: `${planId}:${version}`,
    planId,
    version,
    operations: deletions,
    expected: reviewedDefinitions(events, deletions),
  };
}

/** The schedule that a plan refused as outdated brings along. */
export const latestEventsOf = (failure: Error): Schedule | undefined =>
  'latestEvents' in failure && Array.isArray(failure.latestEvents) ? failure.latestEvents : undefined;
