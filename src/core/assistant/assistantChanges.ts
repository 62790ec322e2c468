import type { B2Execution, SyncDay } from '@/data/schemas';
import { compareText } from '../compareText';
import { linkableIds } from '../days/dayLinks';
import { readMatterDays } from '../days/matterDayRecord';
import { applyOperationPlan, reviewedDefinitions } from '../edits/operationPlans';
import { stableStringify } from '../stableText';
import type { PlanOperation, ScheduleItem } from '../types';

type DayOperation = B2Execution['dayOperations'][number];

export interface AssistantState {
  events: ScheduleItem[];
  /** In their transmitted form, with `mediaId` in place of `photoUri`. */
  days: SyncDay[];
}

/** The days that a change set touches: those it names, and those linked to an item that it changes. */
export const reviewedAssistantDays = (
  days: readonly SyncDay[],
  operations: readonly PlanOperation[],
  dayOperations: readonly DayOperation[],
): SyncDay[] => {
  const named = new Set(dayOperations.map(({ before, after }) => (before ?? after)?.id));
  const changed = new Set(
    operations.flatMap((operation) => (operation.action === 'create' ? [] : [operation.target.itemId])),
  );
  return days.filter(
    ({ id, linkedEventId }) => named.has(id) || (linkedEventId !== null && changed.has(linkedEventId)),
  );
};

const changedDays = (days: readonly SyncDay[], dayOperations: readonly DayOperation[]): SyncDay[] => {
  const seen = new Set<string>();
  let result = [...days];
  for (const { before, after } of dayOperations) {
    const id = (before ?? after)?.id;
    if (!id || seen.has(id)) throw new Error('Choose one action for each Day.');
    seen.add(id);
    const stored = result.find((day) => day.id === id) ?? null;
    if (stableStringify(stored) !== stableStringify(before)) {
      throw new Error('This Day changed. Review it again.');
    }
    if (after && (after.id !== id || after.revision !== (stored?.revision ?? 0) + 1)) {
      throw new Error('This Day update is invalid.');
    }
    result = result.filter((day) => day.id !== id);
    if (after) result.push(after);
  }
  return result;
};

/** Drops the links of days to events that are gone. */
const unlinkedDays = (days: readonly SyncDay[], events: readonly ScheduleItem[]): SyncDay[] => {
  const linkable = linkableIds(events);
  return days.map((day) =>
    day.linkedEventId === null || linkable.has(day.linkedEventId)
      ? day
      : { ...day, linkedEventId: null, revision: day.revision + 1 },
  );
};

const requireValidDays = (days: readonly SyncDay[]): void => {
  readMatterDays(JSON.stringify(days.map(({ mediaId: _, ...day }) => ({ ...day, photoUri: null }))));
};

/** Applies an approved change set to events and days together, or throws and leaves both as they were. */
export const applyAssistantChanges = (state: AssistantState, execution: B2Execution): AssistantState => {
  const { operations, dayOperations, customerChanges, expectedEvents, expectedDays } = execution;
  const ids = [...operations, ...dayOperations].map(({ id }) => id);
  if (ids.length === 0) {
    if (customerChanges.length > 0) return state;
    throw new Error('Choose at least one change.');
  }
  if (new Set(ids).size < ids.length) throw new Error('This confirmation contains duplicate changes.');

  const touched = (days: readonly SyncDay[]): string =>
    stableStringify(
      reviewedAssistantDays(days, operations, dayOperations).sort((a, b) => compareText(a.id, b.id)),
    );
  if (touched(expectedDays) !== touched(state.days)) {
    throw new Error('A Day or its event link changed. Review the latest changes.');
  }

  const events =
    operations.length === 0
      ? state.events
      : applyOperationPlan(state.events, {
          executionId: execution.executionId,
          planId: execution.proposalId,
          version: execution.version,
          operations,
          expected: reviewedDefinitions(expectedEvents, operations),
        });
  const days = unlinkedDays(changedDays(state.days, dayOperations), events);
  requireValidDays(days);
  return { events, days };
};
