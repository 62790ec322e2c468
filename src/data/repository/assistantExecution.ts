import { applyAssistantChanges, type MatterDay, type ScheduleItem, stableStringify } from '@/core';
import type { B2Execution, SyncDay } from '@/data/schemas';
import { t } from '@/i18n';
import { sameJson } from '../json/sameJson';
import { type ExecutionReceipt, withReceipt } from '../records/executionReceipts';
import { savedSchedule } from '../records/savedSchedule';
import { staleChange } from '../records/staleChange';
import { linkableEvents } from '../state/links';
import type { LocalState, SharedState } from '../state/localState';
import { localEntities } from '../state/syncEntities';

export interface AssistantResult {
  receipt: ExecutionReceipt;
  replayed: boolean;
  /** The events before the change; absent when it had been applied earlier. */
  previous?: readonly ScheduleItem[];
}

const requireSameAccount = (state: SharedState, execution: B2Execution, now: number): void => {
  const { ownerId, epoch, deviceId, expiresAt } = execution;
  const fits =
    state.sourceOwnerId === ownerId &&
    state.binding?.userId === ownerId &&
    state.binding.epoch === epoch &&
    state.deviceId === deviceId &&
    Date.parse(expiresAt) > now;
  if (!fits) throw staleChange(t('data.execution.accountChanged'));
};

/** No item may be put into a category that is gone. One may stay there: its category could not be read. */
const requireKnownCategories = (state: SharedState, events: readonly ScheduleItem[]): void => {
  const categories = new Set<string | null>([null, ...state.categories.map(({ id }) => id)]);
  const before = new Map(state.events.map(({ id, categoryId }) => [id, categoryId]));
  if (events.some(({ id, categoryId }) => !categories.has(categoryId) && before.get(id) !== categoryId)) {
    throw staleChange(t('data.execution.categoryChanged'));
  }
};

const syncDays = (state: SharedState): SyncDay[] =>
  localEntities(state).flatMap(({ kind, value }) => (kind === 'day' ? [value] : []));

/** The days after a change set, in their stored form and each with the photo that it had. */
const storedDays = (
  state: SharedState,
  before: readonly SyncDay[],
  after: readonly SyncDay[],
  changedIds: ReadonlySet<string | undefined>,
): MatterDay[] => {
  const stored = new Map(state.days.map((day) => [day.id, day]));
  const old = new Map(before.map((day) => [day.id, day]));
  const linkable = linkableEvents(state);
  return after.map((day) => {
    const known = stored.get(day.id);
    // The core drops links to events that are here in an unreadable form only.
    const isLinked = !!known?.linkedEventId && linkable.has(known.linkedEventId);
    if (known && ((isLinked && !changedIds.has(day.id)) || sameJson(old.get(day.id), day))) return known;
    const { mediaId: _, ...changed } = day;
    return { ...changed, photoUri: known?.photoUri ?? null };
  });
};

/** Applies an approved change set to what `before` became a copy of, unless it was applied before; then its receipt is returned. */
export const applyExecution = (
  state: LocalState,
  before: SharedState,
  execution: B2Execution,
  completedAt: string,
): AssistantResult => {
  const { executionId, proposalId, version, operations, dayOperations } = execution;
  const fingerprint = stableStringify(execution);
  const known = before.receipts.find((receipt) => receipt.executionId === executionId);
  if (known) {
    if (known.fingerprint !== fingerprint) throw new Error('This execution ID belongs to different changes.');
    return { receipt: known, replayed: true };
  }
  requireSameAccount(before, execution, Date.now());

  const previous = before.events;
  const days = syncDays(before);
  const changed = applyAssistantChanges({ events: [...previous], days }, execution);
  requireKnownCategories(before, changed.events);
  // The core checks no single occurrences: an item with one that can't be read again would vanish.
  state.events = savedSchedule(changed.events);
  const changedIds = new Set(dayOperations.map(({ before, after }) => (before ?? after)?.id));
  state.days = storedDays(before, days, changed.days, changedIds);
  if (operations.length > 0) state.notificationsPending = true;
  const receipt: ExecutionReceipt = {
    executionId,
    fingerprint,
    planId: proposalId,
    version,
    operationIds: [...operations, ...dayOperations].map(({ id }) => id),
    completedAt,
  };
  state.receipts = withReceipt(before.receipts, receipt);
  return { receipt, replayed: false, previous };
};
