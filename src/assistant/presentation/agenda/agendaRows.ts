/*
 * Puts together the rows of one agenda day and cuts such a list to a number of items. Cards and
 * proposed changes become item rows sorted by their minute; conflicts and free time are then
 * worked out from the rows that have a span, and both are woven into the sorted list. Existing
 * items without a change are the only ones that count for conflicts and overlaps.
 */
import type { ClockFormat, DateKey } from '@/core';
import type { B2Card } from '@/data/schemas';
import { presentationCards } from '@/wording';
import type { AgendaChange } from './agendaChanges';
import { type AgendaItemRow, isFreed, isTimed, type ReplyAgendaRow, type TimedRow } from './agendaRow';
import { touches } from './cardPlace';
import { cardTitle, conflictRows, meet } from './conflictRows';
import { type AgendaRange, freeRows } from './freeRows';
import { itemRow } from './itemRow';
import { rowChange } from './rowChange';

/** The row with the first existing item that it would overlap. */
function withOverlap(row: AgendaItemRow, existing: readonly TimedRow[], date: DateKey): AgendaItemRow {
  // Whole days, reminders, existing items and withdrawn proposals get no overlap.
  if (!isTimed(row) || row.change?.role !== 'new' || isFreed(row)) return row;
  const other = existing.find((candidate) => meet(candidate, row));
  if (!other) return row;
  const { card } = other;
  // The shared stretch runs from the later start to the earlier end: 540–660 and 600–720 share
  // 600–660.
  const [start, end] = [Math.max(row.start, other.start), Math.min(row.end, other.end)];
  return { ...row, overlap: { title: cardTitle(card), card, date, start, end } };
}

/** What the agenda of a date shows: its items with the proposed changes, conflicts and free time. */
export function agendaRows(
  date: DateKey,
  cards: readonly B2Card[],
  zone = 'UTC',
  format: ClockFormat = '24h',
  range?: AgendaRange,
  changes: readonly AgendaChange[] = [],
): ReplyAgendaRow[] {
  const day = { date, zone, format };
  // A change adds a row only where its card lies on this date. A deletion adds none; it shows up
  // on the existing item's row instead.
  const placed = changes.flatMap((change) => {
    const { card, action } = change;
    return card && action !== 'delete' && touches(card, date, zone) ? [{ card, change }] : [];
  });
  const shown: { card: B2Card; change?: AgendaChange }[] = [
    ...presentationCards(cards).map((card) => ({ card })),
    ...placed,
  ];
  const rows = shown
    .flatMap(({ card, change: own }): AgendaItemRow[] => {
      const row = itemRow(card, date, zone, format);
      // All changes are passed along, not just this day's, because an item may leave this day for
      // another one.
      const change = row && rowChange(card, own, changes, day);
      return row ? [change ? { ...row, change } : row] : [];
    })
    .sort((a, b) => a.start - b.start || (a.span?.from ?? 0) - (b.span?.from ?? 0));

  // Sorted by instant rather than minute, since minutes of the day can repeat or jump when the
  // clocks change.
  const timed = rows.filter(isTimed).sort((a, b) => a.span.from - b.span.from);
  const existing = timed.filter(({ change }) => !change);
  const conflicts = conflictRows(existing, rows, date, zone);
  const free = freeRows(timed, date, zone, range);

  const result: ReplyAgendaRow[] = [];
  for (const row of rows) {
    // Free time goes in front of the first row that starts at or after its end. Whole days start
    // at -1, so no free row can come before them.
    while (free[0] && free[0].end <= row.start) result.push(...free.splice(0, 1));
    result.push(withOverlap(row, existing, date));
    const conflict = conflicts.get(row);
    // The map is keyed by the row objects themselves, so it has to be asked with the same object
    // that was given to `conflictRows`.
    if (conflict) result.push(conflict);
  }
  return [...result, ...free];
}

/** The first rows with at most `limit` items; free time at the end of a cut list is left out. */
export function visibleAgendaRows(rows: readonly ReplyAgendaRow[], limit: number): readonly ReplyAgendaRow[] {
  let items = 0;
  // Only items count towards the limit. The index found is that of the first item too many; if
  // there is none, the whole list is returned, with free time at its end.
  let end = rows.findIndex((row) => row.kind === 'item' && ++items > limit);
  if (end < 0) return rows;
  while (rows[end - 1]?.kind === 'free') end--;
  return rows.slice(0, end);
}
