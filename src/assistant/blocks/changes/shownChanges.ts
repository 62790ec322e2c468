import type { B2Change, B2ChangeRow, B2Proposal } from '@/data/schemas';
import { t } from '@/i18n';
import { type AgendaChange, isOpen } from '../../presentation/agenda/agendaChanges';
import { dotJoin } from '../../presentation/wording';

/** A row of a changes block as the current proposal has it. */
export interface ShownChange extends CurrentRow {
  status: AgendaChange['status'];
}

interface CurrentRow extends B2ChangeRow {
  /** What the user called an item that is not found yet, and what is missing to find it. */
  wanted?: string | null;
  issue?: string;
}

const FIELDS = ['event', 'day', 'customer', 'followUp'] as const;

const current = (row: B2ChangeRow, change: B2Change): CurrentRow => ({
  ...row,
  event: change.afterEvent ?? change.beforeEvent ?? row.event,
  day: change.afterDay ?? change.beforeDay ?? row.day,
  customer: change.afterCustomer ?? row.customer,
  followUp: change.followUp ?? row.followUp,
  blocked: change.blocked,
  wanted: change.candidate?.targetDescription,
  issue: change.issues[0],
});

export const shownChanges = (
  rows: readonly B2ChangeRow[],
  proposal: B2Proposal | null | undefined,
): ShownChange[] =>
  rows.map((row) => {
    const change = proposal?.changes.find(({ id }) => id === row.id);
    const shown = change ? current(row, change) : row;
    if (row.state) return { ...shown, status: row.state };
    if (!change) return { ...shown, status: 'withdrawn' };
    const isUpdated = FIELDS.some((field) => JSON.stringify(shown[field]) !== JSON.stringify(row[field]));
    return { ...shown, status: isUpdated ? 'updated' : 'pending' };
  });

const COUNTS = {
  create: { open: 'ask.changes.toCreate', settled: 'ask.changes.created' },
  update: { open: 'ask.changes.toUpdate', settled: 'ask.changes.updated' },
  delete: { open: 'ask.changes.toDelete', settled: 'ask.changes.deleted' },
} as const;

export interface ChangesState {
  /** What becomes of the changes, in one line. */
  summary: string;
  /** Nothing waits any more: all is saved, or something was withdrawn. */
  settled?: 'saved' | 'withdrawn';
  /** How many open changes lack something that only the user knows. */
  needInfo: number;
}

export function changesState(changes: readonly ShownChange[]): ChangesState {
  const open = changes.filter(isOpen);
  const counted = open.length > 0 ? open : changes;
  const form = open.length > 0 ? 'open' : 'settled';
  const parts = (['create', 'update', 'delete'] as const).map((action) => {
    const count = counted.filter((change) => change.action === action).length;
    return count > 0 ? t(COUNTS[action][form], { count }) : '';
  });
  const isSaved = changes.every(({ status }) => status === 'saved');
  return {
    summary: dotJoin(parts),
    settled: open.length > 0 ? undefined : isSaved ? 'saved' : 'withdrawn',
    needInfo: open.filter(({ blocked }) => blocked).length,
  };
}

/** The saved events and reminders that can be shown in the schedule. */
export const scheduleItems = (changes: readonly ShownChange[]): { id: string; date: string }[] =>
  changes.flatMap(({ event, action }) =>
    event && action !== 'delete' ? { id: event.id, date: event.date } : [],
  );
