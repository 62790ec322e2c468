import { zonedClock } from '@/core';
import { formatClock, t } from '@/i18n';
import type { SyncStatus, SyncView } from '../../engine/syncView';
import { syncLabel } from '../indicator/statusTexts';

type RowView = Pick<SyncView, 'status' | 'needsAttention' | 'lastSuccess' | 'pending' | 'choice'>;

/** How the sync stands, in one line. */
export function syncSummary(view: RowView, zone: string, timeFormat: '24h' | '12h'): string {
  const { status, needsAttention, lastSuccess, pending } = view;
  const label = syncLabel(status, needsAttention);
  if (status === 'synced' && lastSuccess !== null) {
    const { minute } = zonedClock(Date.parse(lastSuccess), zone);
    return t('sync.summary.syncedAt', { time: formatClock(minute, timeFormat) });
  }
  if (pending > 0) return t('sync.summary.pending', { status: label, count: pending });
  return lastSuccess === null ? t('sync.summary.neverSynced', { status: label }) : label;
}

const resting: readonly SyncStatus[] = ['syncing', 'offline-pending', 'deleting-account'];

interface RowAction {
  label: string;
  spoken: string;
  disabled: boolean;
}

/** What the row offers to do. */
export function syncAction({ status, choice }: RowView): RowAction {
  const choose = { label: t('sync.settings.choose'), spoken: t('sync.settings.chooseA11y'), disabled: false };
  if (choice) return choose;
  const label = t(status === 'syncing' ? 'sync.status.syncing' : 'sync.settings.sync');
  return { label, spoken: t('sync.settings.syncNow'), disabled: resting.includes(status) };
}
