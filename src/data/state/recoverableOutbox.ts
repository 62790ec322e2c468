import { syncBatchSchema } from '@/data/schemas';
import { isFilledText, isNullableText, isRecord, isText } from '../json/isRecord';
import type { Checked } from './cloudChanges';
import { type EntityKey, entityKey, type OutboxBatch, type SetAsideRecord } from './localState';
import { setAside } from './setAside';

const isBatch = (value: unknown, checked: Checked): value is OutboxBatch => {
  if (!isRecord(value)) return false;
  if (checked.has(value)) return true;
  const { batchId, operations, assistantApproval, ownerId, epoch, blocked } = value;
  const readable =
    isFilledText(batchId) &&
    isNullableText(ownerId) &&
    isNullableText(epoch) &&
    (blocked === undefined || isText(blocked)) &&
    syncBatchSchema.safeParse({
      batchId,
      operations,
      ...(assistantApproval !== undefined && { assistantApproval }),
    }).success;
  if (readable) checked.add(value);
  return readable;
};

const operationsOf = (batch: unknown): unknown[] =>
  isRecord(batch) && Array.isArray(batch.operations) ? batch.operations : [];

/** The entities that a batch touches, as far as they can be told. */
const touchedKeys = (batch: unknown): EntityKey[] =>
  operationsOf(batch).flatMap((operation) =>
    isRecord(operation) && isText(operation.kind) && isText(operation.entityId)
      ? [entityKey(operation.kind, operation.entityId)]
      : [],
  );

/** Whether the batch may have touched entities that it no longer names. */
const isPartial = (batch: unknown): boolean =>
  !isRecord(batch) || !Array.isArray(batch.operations) || touchedKeys(batch).length < batch.operations.length;

const unreadableReason = (
  value: unknown,
  asideKeys: ReadonlySet<EntityKey>,
  checked: Checked,
): string | null => {
  if (!isRecord(value)) return 'Saved sync operations could not be read.';
  if (!isBatch(value, checked)) return 'A saved change could not be read.';
  return touchedKeys(value).some((key) => asideKeys.has(key))
    ? 'A saved change belongs to an item that could not be read.'
    : null;
};

/**
 * The batches that can be sent. Those that can't be read are set aside with the changes that wait on them, and with the
 * keys from which the lost operations can be made again.
 */
export const readRecoverableOutbox = (
  stored: readonly unknown[],
  aside: SetAsideRecord[],
  asideKeys: ReadonlySet<EntityKey>,
  unsentKeys: (kept: readonly OutboxBatch[]) => EntityKey[],
  checked: Checked = new WeakSet(),
): OutboxBatch[] => {
  const entries = stored.map((value) => ({ value, reason: unreadableReason(value, asideKeys, checked) }));
  const lostOperations = new Set<unknown>();
  const loseOperations = (value: unknown): void => {
    for (const operation of operationsOf(value)) {
      if (isRecord(operation) && isText(operation.operationId)) lostOperations.add(operation.operationId);
    }
  };
  const waitsOnLost = (value: unknown): boolean =>
    operationsOf(value).some(
      (operation) => isRecord(operation) && lostOperations.has(operation.predecessorId),
    );

  for (const { value, reason } of entries) if (reason !== null) loseOperations(value);
  for (let searching = lostOperations.size > 0; searching; ) {
    searching = false;
    for (const entry of entries) {
      if (entry.reason !== null || !waitsOnLost(entry.value)) continue;
      entry.reason = 'A saved change waits on one that could not be read.';
      loseOperations(entry.value);
      searching = true;
    }
  }

  const kept = entries.flatMap(({ value, reason }) =>
    reason === null && isBatch(value, checked) ? [value] : [],
  );
  const lost = entries.flatMap(({ value, reason }) => (reason === null ? [] : [{ value, reason }]));
  const unsent = lost.some(({ value }) => isPartial(value)) ? unsentKeys(kept) : [];
  for (const { value, reason } of lost) {
    const keys = new Set([...touchedKeys(value), ...(isPartial(value) ? unsent : [])]);
    const id = isRecord(value) && isFilledText(value.batchId) ? value.batchId : null;
    setAside(aside, { area: 'outbox', id, reason, value, keys: [...keys] });
  }
  return kept;
};
