import type { DateKey, MatterDay, Occurrence } from '@/core';
import type { ScheduleFocus } from '@/items';
import { type AgendaFilter, filterAgenda } from '@/wording';

const GAP = 8;
const COMPACT_ROW = 44;

/** The heights of the header's two forms; null until measured. */
export interface HeaderHeights {
  full: number | null;
  pinned: number | null;
}

export interface HeaderForm {
  pinned: number;
  /** The scroll offset from which only the pinned form shows. */
  threshold: number;
  /** A header that the window can't hold scrolls with the list: pinned, its end would never be seen. */
  pins: boolean;
}

export function headerForm(heights: HeaderHeights, entries: number, viewport: number): HeaderForm {
  const full = heights.full ?? 0;
  const pinned = heights.pinned ?? COMPACT_ROW * entries;
  return {
    pinned,
    threshold: Math.max(1, full - pinned - GAP),
    pins: entries > 0 && (viewport === 0 || full <= viewport),
  };
}

/** The pinned form takes the full one's place over the last stretch before the threshold. */
const FADE = 24;

/** How much of each form shows at a scroll offset, from 0 to 1; one comes only after the other has gone. */
export function headerOpacity(offset: number, threshold: number): { full: number; pinned: number } {
  'worklet';
  const part = Math.min(1, Math.max(0, 1 - (threshold - offset) / Math.min(FADE, threshold)));
  return { full: Math.max(0, 1 - 2 * part), pinned: Math.max(0, 2 * part - 1) };
}

/** Room for the buttons that float over the list's end. */
const FLOATING_ROOM = 110;
/** A timed row at the usual size of text. */
const ROW = 72;

/** The free room below the rows: never so much that the last of them could leave for good below the header. */
export function endRoom({ pins, pinned }: HeaderForm, full: number, viewport: number, timed: number): number {
  if (!pins) return FLOATING_ROOM;
  const most = timed === 0 ? viewport - full : viewport - pinned - ROW;
  return Math.max(0, Math.min(FLOATING_ROOM + pinned, most));
}

interface FocusPlace {
  allDay: boolean;
  /** Where the focused row stands in the list; undefined until it is laid out. */
  position: number | undefined;
  entries: number;
  heights: HeaderHeights;
  viewport: number;
}

/** The offset that shows a focused row below the header; null while it can't be known yet. */
export function focusOffset({ allDay, position, entries, heights, viewport }: FocusPlace): number | null {
  if (position === undefined) return null;
  const { pins, pinned, threshold } = headerForm(heights, entries, viewport);
  if (allDay) return pins ? 0 : Math.max(0, position - GAP);
  if (!pins) return Math.max(0, position - GAP);
  return heights.pinned === null ? null : Math.max(threshold, position - pinned - GAP);
}

/** Whether the filter hides the occurrence that a focus wants to show on the list's day. */
export function filterHidesFocus(
  focus: ScheduleFocus,
  date: DateKey,
  items: readonly Occurrence[],
  filter: AgendaFilter,
): boolean {
  if (focus.event.displayDate !== date || filter === 'all') return false;
  const shown = filterAgenda(items, [], filter).items;
  return !shown.some(({ occurrenceId }) => occurrenceId === focus.event.occurrenceId);
}

export type EmptyAgenda = 'filtered' | 'empty' | null;

/** What an agenda without rows says: that the filter left nothing, or that there is nothing. */
export function emptyAgenda(
  items: readonly Occurrence[],
  days: readonly MatterDay[],
  filter: AgendaFilter,
): EmptyAgenda {
  const left = filterAgenda(items, days, filter);
  if (left.items.length + left.days.length > 0) return null;
  return filter !== 'all' && items.length + days.length > 0 ? 'filtered' : 'empty';
}
