import { t } from '@/i18n';
import { cardKey } from '@/wording';
import { dotJoin } from '../wording';
import { isOpen } from './agendaChanges';
import type { AgendaRowChange, ReplyAgendaRow } from './agendaRow';

export interface AgendaCounts {
  /** Existing items, each counted once however many days it covers. */
  items: number;
  open: number;
  /** Whether the open changes create items and nothing else. */
  onlyNew: boolean;
  saved: number;
}

/** The counts over the rows of one or more days. */
export function agendaCount(days: readonly (readonly ReplyAgendaRow[])[]): AgendaCounts {
  const items = new Set<string>();
  const changes = new Map<string, AgendaRowChange>();
  for (const row of days.flat()) {
    if (row.kind !== 'item') continue;
    if (row.change) changes.set(row.change.id, row.change);
    if (row.change?.role !== 'new') items.add(cardKey(row.card));
  }
  const open = [...changes.values()].filter(isOpen);
  return {
    items: items.size,
    open: open.length,
    onlyNew: open.every(({ action }) => action === 'create'),
    saved: [...changes.values()].filter(({ status }) => status === 'saved').length,
  };
}

/** "3 项 · 2 项未保存 · 1 项已保存" */
export function countLabel(
  { items, open, onlyNew, saved }: AgendaCounts,
  nothing = t('ask.agenda.nothingScheduled'),
): string {
  const text = dotJoin([
    items > 0 && t('ask.agenda.items', { count: items }),
    open > 0 && t(onlyNew ? 'ask.agenda.newNotSaved' : 'ask.agenda.changesNotSaved', { count: open }),
    saved > 0 && t('ask.agenda.saved', { count: saved }),
  ]);
  return text || nothing;
}
