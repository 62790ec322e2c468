import { entityKey, heldBatches, NEWER_CLOUD_VERSION, newerCloudKeys, type SharedState } from '@/data';
import type { SyncStatusReply } from '@/data/schemas';
import { t } from '@/i18n';
import { prepareImport } from './accountImport';
import { cleanMedia } from './cleanMedia';
import { cloudContent, snapshot } from './cloudSnapshot';
import { countContent, countUnsent, holdsOthersData, ownState } from './dataOwner';
import { finishImport } from './finishImport';
import { cloudPhotos, files } from './photoTransfer';
import { pullChanges } from './pullChanges';
import { isSendable, pushOutbox } from './pushOutbox';
import { rebind } from './rebind';
import { recoverableCopies } from './savedCopies';
import type { SyncTools, UserAccess } from './syncTools';
import type { SyncView } from './syncView';

const isBound = ({ binding }: SharedState, userId: string, epoch: string): boolean =>
  binding?.userId === userId && binding.epoch === epoch;

/** Whether there is something to do before the cloud was asked. */
const hasWork = ({ binding, outbox, import: pending }: SharedState, userId: string): boolean =>
  pending !== null ||
  binding?.userId !== userId ||
  outbox.some((batch) => isSendable(batch, userId, binding.epoch));

/** What a finished run says of the device's changes. */
export function outcomeOf(
  state: SharedState,
  userId: string,
  isUnconfirmed: boolean,
): Pick<SyncView, 'status' | 'error'> {
  const blocked = state.outbox.filter((batch) => batch.blocked !== undefined);
  const newer = newerCloudKeys(state);
  const waitsForUpdate = blocked.some(
    ({ blocked, operations }) =>
      blocked === NEWER_CLOUD_VERSION &&
      operations.some(({ kind, entityId }) => newer.has(entityKey(kind, entityId))),
  );
  if (waitsForUpdate) return { status: 'retrying', error: t('sync.error.newerVersion') };
  if (blocked.length > 0 || heldBatches(state.unreadable, userId).length > 0) {
    const code = blocked[0]?.blocked ?? 'UNREADABLE';
    const error =
      code === 'QUOTA_EXCEEDED' ? t('sync.error.quotaExceeded') : t('sync.error.blocked', { code });
    return { status: 'retrying', error };
  }
  if (isUnconfirmed) return { status: 'retrying', error: t('sync.error.unconfirmed') };
  return { status: state.outbox.length > 0 ? 'syncing' : 'synced', error: '' };
}

/** Makes the function that brings the device and the account's cloud data into step once. */
export function createRun(tools: SyncTools): (access: UserAccess) => Promise<void> {
  /** What was last counted in an account: it stays so until the account's data change. */
  let counted: { of: string; count: number; everAny: boolean } | undefined;
  /** The batches that were sent and not answered: the cloud may have them. */
  const unanswered = new Set<string>();

  /** Does the one thing with data that are not the user's own that loses nothing, or else asks; true when it asks. */
  const asksAboutData = async (
    access: UserAccess,
    state: SharedState,
    status: SyncStatusReply,
  ): Promise<boolean> => {
    const localCount = countContent(state);
    const mustAsk = holdsOthersData(state, access.userId);
    const of = `${access.userId} ${status.epoch} ${status.revision}`;
    const asks = ({ everAny }: { everAny: boolean }): boolean => mustAsk || (localCount > 0 && everAny);
    if (counted?.of === of && asks(counted)) {
      tools.choiceLoaded(localCount, counted.count);
      return true;
    }
    const cloud = await snapshot(tools, access, status.epoch);
    counted = { of, ...cloudContent(cloud) };
    if (asks(counted)) {
      tools.choiceLoaded(localCount, counted.count);
      return true;
    }
    await prepareImport(tools, access, status, localCount > 0 ? 'merge' : 'replace', cloud);
    await finishImport(tools, access, status);
    return false;
  };

  /** Whether the device has all that the account has, photos included. */
  const isUpToDate = async (access: UserAccess, { revision }: SyncStatusReply): Promise<boolean> => {
    const { binding, baseline, media } = await tools.read(access);
    if (binding?.cursor !== revision || binding.lastSuccess === null) return false;
    return !(await files(tools, access, cloudPhotos(baseline), media));
  };

  return async (access) => {
    const { userId } = access;
    const runStart = new Date().toISOString();
    const state = await ownState(tools, access);

    if (holdsOthersData(state, userId) && !state.import) {
      const cloudCount = tools.view().choice?.cloudCount ?? null;
      tools.update({
        status: 'awaiting-account-choice',
        choice: { localCount: countContent(state), cloudCount },
      });
    }
    tools.update({
      pending: countUnsent(state),
      lastSuccess: state.binding?.userId === userId ? state.binding.lastSuccess : null,
      needsAttention: false,
      recoverable: recoverableCopies(state, userId),
    });
    const { choice, error, online } = tools.view();
    if (!online) {
      tools.update({ status: choice ? 'awaiting-account-choice' : 'offline-pending' });
      return;
    }
    const showWork = (): void => tools.update({ status: 'syncing', error: '' });
    if (choice && (choice.cloudCount === null || error !== '')) tools.update({ checkingChoice: true });
    if (!choice && hasWork(state, userId)) showWork();

    const status = await tools.request(access, (signal) => tools.d.transport.status(signal));
    const isSame = isBound(state, userId, status.epoch) && state.binding?.cursor === status.revision;
    if (!choice && !isSame) showWork();

    if (state.import) await finishImport(tools, access, status);
    else if (!isBound(state, userId, status.epoch)) {
      if (state.sourceOwnerId === userId) await rebind(tools, access, status, unanswered);
      else if (await asksAboutData(access, state, status)) return;
    }
    const sent = await pushOutbox(tools, access, status.epoch, runStart, unanswered);
    if (sent.hasSent || !(await isUpToDate(access, status))) await pullChanges(tools, access, status);
    await cleanMedia(tools, access);
    const after = await tools.read(access);
    tools.update({
      ...outcomeOf(after, userId, sent.isUnconfirmed),
      pending: countUnsent(after),
      lastSuccess: after.binding?.lastSuccess ?? null,
      choice: null,
      choiceError: null,
      awaitsPhotos: false,
      recoverable: recoverableCopies(after, userId),
    });
    if (sent.photoFailure !== undefined) throw sent.photoFailure;
  };
}
