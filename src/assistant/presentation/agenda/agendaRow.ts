import type { B2Card, B2Conflict } from '@/data/schemas';
import type { AgendaChange } from './agendaChanges';

/** What a proposed change means for one row. */
export interface AgendaRowChange {
  id: string;
  action: AgendaChange['action'];
  status: AgendaChange['status'];
  /** The item at its new place, or the existing one that leaves. */
  role: 'new' | 'leaving';
  /** The text under the row. */
  note: string;
}

/** Minutes are those of the day in the agenda's zone: -1 for whole days, 1440 for the day's end. */
export interface AgendaItemRow {
  kind: 'item';
  card: B2Card;
  start: number;
  end: number;
  /** The instants of an event's part on this day; a row without them takes up no time. */
  span?: { from: number; to: number };
  /** The event starts and ends on different dates. */
  crosses: boolean;
  /** How an event that began earlier goes on. */
  timeLabel?: 'Continues' | 'Until';
  /** Where an event of several days begins and ends. */
  context?: string;
  change?: AgendaRowChange;
  /** The first existing item that a new one overlaps. */
  overlap?: B2Conflict;
}

export interface AgendaFreeRow {
  kind: 'free';
  start: number;
  end: number;
  minutes: number;
}

export interface AgendaConflictPair {
  with: B2Card;
  conflict: B2Conflict;
}

export interface AgendaConflictRow {
  kind: 'conflict';
  /** How many items meet. */
  count: number;
  conflict: B2Conflict;
  pairs: AgendaConflictPair[];
}

export type ReplyAgendaRow = AgendaItemRow | AgendaFreeRow | AgendaConflictRow;

export type TimedRow = AgendaItemRow & Required<Pick<AgendaItemRow, 'span'>>;

/** Whether a row is an event with a start and an end on this day. */
export const isTimed = (row: ReplyAgendaRow): row is TimedRow =>
  row.kind === 'item' && row.span !== undefined;

/** Whether the item won't stay where the row shows it: it is moved away or deleted, or was withdrawn. */
export const isFreed = ({ change }: AgendaItemRow): boolean =>
  change !== undefined && (change.role === 'leaving' || change.status === 'withdrawn');
