import {
  type AccountImport,
  entityKey,
  LocalPhotoUnavailableError,
  type SavedCopy,
  type SharedState,
} from '@/data';
import { SYNC_PROTOCOL_VERSION, type SyncBatch, type SyncStatusReply } from '@/data/schemas';
import { t } from '@/i18n';
import { applyCloud, noCopy, shownAtOnce, snapshot } from './cloudSnapshot';
import { upload } from './photoTransfer';
import { applyProjection } from './project';
import { isUnderstood, requireReceipts } from './receipts';
import { copiesOf } from './savedCopies';
import type { SyncTools, UserAccess } from './syncTools';

const requireSame = (before: SharedState, { id }: AccountImport): void => {
  if (before.import?.id !== id) throw new Error(t('sync.error.importInterrupted'));
};

/** The account's data were replaced since the import was prepared: its batch becomes a new one on top of them. */
async function moveToEpoch(
  tools: SyncTools,
  access: UserAccess,
  pending: AccountImport,
  epoch: string,
): Promise<AccountImport> {
  const { id } = tools.d;
  const { changes } = await snapshot(tools, access, epoch);
  return tools.transaction(access, (state, before) => {
    requireSame(before, pending);
    let { sequence } = before;
    const operations = pending.batch?.operations.map((operation) => {
      sequence += 1;
      return {
        ...operation,
        operationId: id(),
        deviceSequence: sequence,
        baseRevision: changes.get(entityKey(operation.kind, operation.entityId))?.revision ?? 0,
        predecessorId: null,
      };
    });
    state.sequence = sequence;
    const moved = { ...pending, epoch, batch: operations ? { batchId: id(), operations } : null };
    state.import = moved;
    return moved;
  });
}

/** Sends the photos; false when one is missing that the batch will be refused for. */
async function sendPhotos(tools: SyncTools, access: UserAccess, pending: AccountImport): Promise<boolean> {
  try {
    await upload(tools, access, pending.files, pending.entities);
    return true;
  } catch (failure) {
    if (!pending.batch || !(failure instanceof LocalPhotoUnavailableError)) throw failure;
    tools.guard(access);
    return false;
  }
}

/** Sends the device's data, and gives copies of what came too late. */
async function sendBatch(
  tools: SyncTools,
  access: UserAccess,
  pending: AccountImport,
  batch: SyncBatch,
  recover: boolean,
): Promise<SavedCopy[]> {
  const { epoch } = pending;
  const { deviceId } = await tools.read(access);
  const body = { protocolVersion: SYNC_PROTOCOL_VERSION, epoch, deviceId, batches: [batch] } as const;
  const reply = await tools.request(access, (signal) =>
    tools.d.transport.push({ ...body, batches: [batch] }, signal, recover),
  );
  requireReceipts(reply.receipts, [batch]);
  const [receipt] = reply.receipts;
  if (reply.epoch !== epoch || !receipt || !isUnderstood(receipt)) throw new Error(t('sync.error.receipts'));
  if (receipt.outcome === 'invalid') {
    await tools.transaction(access, (state, before) => {
      if (before.import?.id === pending.id) state.import = null;
    });
    if (receipt.code === 'MEDIA_UNAVAILABLE') throw new LocalPhotoUnavailableError();
    throw new Error(t('sync.error.mergeFailed'));
  }
  return receipt.outcome === 'superseded'
    ? copiesOf(batch, receipt.supersededOperationIds, new Date().toISOString())
    : [];
}

/** Does what an import says: the device's data go up, and the account's become the device's. */
export async function finishImport(
  tools: SyncTools,
  access: UserAccess,
  { epoch }: Pick<SyncStatusReply, 'epoch'>,
): Promise<void> {
  const { userId } = access;
  const { import: prepared } = await tools.read(access);
  if (!prepared) throw new Error(t('sync.error.importInterrupted'));
  const pending = prepared.epoch === epoch ? prepared : await moveToEpoch(tools, access, prepared, epoch);

  const hasPhotos = await sendPhotos(tools, access, pending);
  const copies = pending.batch ? await sendBatch(tools, access, pending, pending.batch, !hasPhotos) : [];

  const cloud = await snapshot(tools, access, epoch);
  await tools.transaction(access, (state, before) => {
    requireSame(before, pending);
    const known = new Set(before.media.map(({ id }) => id));
    const media = [...before.media, ...pending.files.filter(({ id }) => !known.has(id))];
    const unreadable = before.unreadable.filter(({ area }) => area !== 'outbox');
    state.outbox = [];
    state.unreadable = unreadable;
    state.media = media;
    state.sourceOwnerId = userId;
    state.import = null;
    state.conflicts = copies;
    // Edits are refused until here, so this waits for no photo.
    const { ready, cursor } = shownAtOnce(cloud, media);
    state.binding = { userId, epoch, cursor, lastSuccess: new Date().toISOString() };
    applyCloud(state, noCopy, ready, true);
    const { baseline, heldCloud } = state;
    applyProjection(state, before, {
      baseline,
      heldCloud,
      outbox: [],
      unreadable,
      media,
      sourceOwnerId: userId,
    });
  });
}
