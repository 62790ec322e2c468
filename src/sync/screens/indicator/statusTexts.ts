import { type TextKey, t } from '@/i18n';
import type { IconName } from '@/ui';
import type { SyncStatus, SyncView } from '../../engine/syncView';

const labels: Record<SyncStatus, TextKey> = {
  'local-only': 'sync.status.localOnly',
  'awaiting-account-choice': 'sync.status.awaitingChoice',
  syncing: 'sync.status.syncing',
  synced: 'sync.status.synced',
  'offline-pending': 'sync.status.offline',
  retrying: 'sync.status.retrying',
  'paused-auth': 'sync.status.pausedAuth',
  'deleting-account': 'sync.status.deletingAccount',
};

/** A status in a few words. */
export const syncLabel = (status: SyncStatus, needsAttention = false): string =>
  t(status === 'retrying' && needsAttention ? 'sync.status.needsAttention' : labels[status]);

/** What a status means for the user's changes, or what the user can do. */
export function syncDetail({
  status,
  error,
  pending,
}: Pick<SyncView, 'status' | 'error' | 'pending'>): string {
  if (status === 'offline-pending') return t('sync.detail.offline');
  if (status === 'awaiting-account-choice') return t('sync.detail.awaitingChoice');
  if (error !== '') return error;
  if (pending > 0) return t('sync.detail.pending', { count: pending });
  return t(status === 'synced' ? 'sync.detail.synced' : 'sync.detail.idle');
}

const icons: Partial<Record<SyncStatus, IconName>> = {
  syncing: 'refresh-cw',
  synced: 'check',
  'offline-pending': 'cloud-off',
  retrying: 'alert-circle',
};

export const syncIcon = (status: SyncStatus): IconName => icons[status] ?? 'pause';
