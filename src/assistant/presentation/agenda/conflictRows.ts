/*
 * Finds existing items whose times meet and makes one conflict row for each such group. A sweep
 * over the time-ordered rows forms the groups, every pair within a group is then tested, and the
 * result is stored under the group's row that comes last on display. The caller looks up each row
 * in that map to place the conflict below it.
 */
import { DAY_MINUTES, type DateKey, zonedClock } from '@/core';
import type { B2Card, B2Conflict } from '@/data/schemas';
import type { AgendaConflictPair, AgendaConflictRow, AgendaItemRow, TimedRow } from './agendaRow';
import { boundOf } from './cardPlace';

export const cardTitle = (card: B2Card): string => (card.kind === 'availability' ? '' : card.value.title);

/**
 * Items that merely touch don't meet: one that ends at 10:00 leaves room for one that begins at
 * 10:00.
 */
export const meet = (one: TimedRow, other: TimedRow): boolean =>
  one.span.from < other.span.to && other.span.from < one.span.to;

/** Groups of existing items that meet, each from its first on. */
function groupsOf(rows: readonly TimedRow[]): TimedRow[][] {
  const groups: TimedRow[][] = [];
  // The latest end in the current group. Items at 9–12, 10–11 and 11:30–13 form one group, though
  // the last two never meet; comparing with the previous item alone would split them. This relies
  // on the rows being in order of their start.
  let until = Number.NEGATIVE_INFINITY;
  for (const row of rows) {
    const group = row.span.from < until ? groups.at(-1) : undefined;
    // A new group starts afresh with its own end, while a member can only push the end further
    // out.
    if (group) group.push(row);
    else groups.push([row]);
    until = Math.max(group ? until : Number.NEGATIVE_INFINITY, row.span.to);
  }
  return groups;
}

/** For the rows after which they stand: what is said of existing items that meet. `rows` are in order of time. */
export function conflictRows(
  rows: readonly TimedRow[],
  order: readonly AgendaItemRow[],
  date: DateKey,
  zone: string,
): Map<AgendaItemRow, AgendaConflictRow> {
  const dayEnd = boundOf(date, DAY_MINUTES, zone);
  const conflictOf = (earlier: TimedRow, later: TimedRow): B2Conflict => {
    const to = Math.min(earlier.span.to, later.span.to);
    // An end at the close of the day is given as 1440, because the clock would read 0 there and
    // put the end before the start.
    return {
      title: cardTitle(later.card),
      card: later.card,
      date,
      start: zonedClock(Math.max(earlier.span.from, later.span.from), zone).minute,
      end: to === dayEnd ? DAY_MINUTES : zonedClock(to, zone).minute,
    };
  };
  const position = new Map(order.map((row, index) => [row, index]));
  const placeOf = (row: AgendaItemRow): number => position.get(row) ?? -1;

  const conflicts = new Map<AgendaItemRow, AgendaConflictRow>();
  for (const group of groupsOf(rows)) {
    const pairs = group.flatMap((earlier, index) =>
      group
        .slice(index + 1)
        .filter((later) => meet(earlier, later))
        .map((later): AgendaConflictPair => ({ with: earlier.card, conflict: conflictOf(earlier, later) })),
    );
    const [pair] = pairs;
    const [first] = group;
    // An item that meets no other makes a group of one without pairs, and gets no conflict row.
    if (!pair || !first) continue;
    // Display order goes by minute and can differ from the order of instants when clocks go back,
    // so the last row is looked up in `order`.
    const last = group.reduce((one, other) => (placeOf(other) > placeOf(one) ? other : one));
    // Card and times come from the first pair, whose card is the later item; the title is replaced
    // by that of the group's first item.
    const conflict = { ...pair.conflict, title: cardTitle(first.card) };
    conflicts.set(last, { kind: 'conflict', count: group.length, conflict, pairs });
  }
  return conflicts;
}
