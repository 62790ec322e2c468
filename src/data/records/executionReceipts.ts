import { applyOperationPlan, executionFingerprint, type OperationPlan, type ScheduleItem } from '@/core';
import { t } from '@/i18n';
import { isFilledText, isRecord, isText } from '../json/isRecord';
import { savedSchedule } from './savedSchedule';

/** Records that a reviewed change was applied, and with which content, so that it takes effect once. */
export interface ExecutionReceipt {
  executionId: string;
  fingerprint: string;
  planId: string;
  version: number;
  operationIds: string[];
  completedAt: string;
}

/** Only a change that was broken off is tried again, before the next one. Each receipt holds all that its change touched. */
const MOST_RECEIPTS = 20;

/** The receipts with a new one, in place of those that nobody asks for any more. */
export const withReceipt = (
  receipts: readonly ExecutionReceipt[],
  receipt: ExecutionReceipt,
): ExecutionReceipt[] => [...receipts, receipt].slice(-MOST_RECEIPTS);

interface ExecutionState {
  events: readonly ScheduleItem[];
  receipts: readonly ExecutionReceipt[];
  notificationsPending?: boolean;
}

export interface ExecutionResult<State> {
  state: State;
  receipt: ExecutionReceipt;
  replayed: boolean;
}

/** Applies a plan, unless it was applied before; then its receipt is returned and nothing changes. */
export const executeEnvelope = <State extends ExecutionState>(
  state: State,
  plan: OperationPlan,
): ExecutionResult<State> => {
  const fingerprint = executionFingerprint(plan);
  const known = state.receipts.find(({ executionId }) => executionId === plan.executionId);
  if (known) {
    if (known.fingerprint !== fingerprint) throw new Error(t('data.execution.planMismatch'));
    return { state, receipt: known, replayed: true };
  }
  const events = savedSchedule(applyOperationPlan(state.events, plan));
  const receipt: ExecutionReceipt = {
    executionId: plan.executionId,
    fingerprint,
    planId: plan.planId,
    version: plan.version,
    operationIds: plan.operations.map(({ id }) => id),
    completedAt: new Date().toISOString(),
  };
  return {
    state: { ...state, events, receipts: withReceipt(state.receipts, receipt), notificationsPending: true },
    receipt,
    replayed: false,
  };
};

const isReceipt = (value: unknown): value is ExecutionReceipt =>
  isRecord(value) &&
  isFilledText(value.executionId) &&
  isText(value.fingerprint) &&
  isText(value.planId) &&
  Number.isInteger(value.version) &&
  Number(value.version) >= 1 &&
  Array.isArray(value.operationIds) &&
  value.operationIds.every(isText) &&
  isText(value.completedAt) &&
  !Number.isNaN(Date.parse(value.completedAt));

/** Checks a stored list of receipts and returns it; throws when any of them is invalid. */
export const readExecutionReceipts = (stored: unknown): ExecutionReceipt[] => {
  if (
    !Array.isArray(stored) ||
    !stored.every(isReceipt) ||
    new Set(stored.map(({ executionId }) => executionId)).size < stored.length
  ) {
    throw new Error('Saved execution records could not be read.');
  }
  return stored;
};
