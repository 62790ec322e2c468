import { entityKey, type LocalState, type OutboxBatch, type SharedState } from '@/data';
import type { SyncBatch, SyncPushReply } from '@/data/schemas';
import { t } from '@/i18n';
import { lateCopies } from './lateCopies';
import { withSavedCopies } from './savedCopies';

export type PushReceipt = SyncPushReply['receipts'][number];

const settling = ['accepted', 'replayed', 'superseded'];

/** Whether the app knows what became of a batch. */
export const isUnderstood = ({ outcome }: PushReceipt): boolean =>
  settling.includes(outcome) || outcome === 'invalid';

/** Fails unless the receipts are those of the batches that were sent. */
export function requireReceipts(receipts: readonly PushReceipt[], sent: readonly SyncBatch[]): void {
  const byBatch = new Map(receipts.map((receipt) => [receipt.batchId, receipt]));
  const isAnswered = ({ batchId, operations }: SyncBatch): boolean => {
    const answered = byBatch.get(batchId)?.operationIds;
    return (
      answered?.length === operations.length &&
      operations.every(({ operationId }, index) => operationId === answered[index])
    );
  };
  if (receipts.length !== sent.length || byBatch.size !== sent.length || !sent.every(isAnswered)) {
    throw new Error(t('sync.error.receipts'));
  }
}

/** The part of a stored batch that is sent. */
export const sentBatch = ({ batchId, operations, assistantApproval }: OutboxBatch): SyncBatch => ({
  batchId,
  operations,
  ...(assistantApproval !== undefined && { assistantApproval }),
});

/**
 * The device's copy of the cloud with the changes that were accepted. Until it is read again, which may fail, the next
 * changes are made on these. One whose first answer was lost may be older than what was read since.
 */
function withAccepted(
  { baseline, outbox }: SharedState,
  answers: ReadonlyMap<string, PushReceipt>,
): SharedState['baseline'] {
  const changes = outbox.flatMap(({ batchId, operations }) => {
    const { outcome = '', revision = 0, supersededOperationIds } = answers.get(batchId) ?? {};
    const refused = supersededOperationIds ?? (outcome === 'superseded' ? null : []);
    if (!settling.includes(outcome) || !refused) return [];
    return operations.flatMap(({ operationId, kind, entityId, entity }) => {
      const key = entityKey(kind, entityId);
      const known = baseline[key];
      const isTaken = known && known.revision <= revision && !refused.includes(operationId);
      return isTaken ? [[key, { ...known, entity }] as const] : [];
    });
  });
  return changes.length > 0 ? { ...baseline, ...Object.fromEntries(changes) } : baseline;
}

/** Takes what the cloud has settled out of the outbox, and keeps copies of what came too late for it. */
export function settleOutbox(
  state: LocalState,
  before: SharedState,
  receipts: readonly PushReceipt[],
  at: string,
  runStart: string,
): void {
  const batches = new Map(before.outbox.map((batch) => [batch.batchId, batch]));
  const copies = receipts.flatMap(({ batchId, outcome, supersededOperationIds }) => {
    const batch = batches.get(batchId);
    return batch && outcome === 'superseded' ? lateCopies(before, batch, supersededOperationIds, at) : [];
  });
  if (copies.length > 0) state.conflicts = withSavedCopies(before.conflicts, copies, runStart);

  const answers = new Map(receipts.map((receipt) => [receipt.batchId, receipt]));
  state.outbox = before.outbox.flatMap((batch) => {
    const { outcome = '', code } = answers.get(batch.batchId) ?? {};
    if (settling.includes(outcome)) return [];
    return outcome === 'invalid' ? { ...batch, blocked: code || 'INVALID_BATCH' } : batch;
  });
  state.baseline = withAccepted(before, answers);
}
