import { type DateKey, zonedClock } from '@/core';
import { type AgendaFreeRow, isFreed, type TimedRow } from './agendaRow';
import { boundOf } from './cardPlace';

export interface AgendaRange {
  startMinute: number;
  endMinute: number;
}

const MINUTE = 60_000;
const SHORTEST = 30 * MINUTE;

interface Gap {
  from: number;
  to: number;
}

const isLong = ({ from, to }: Gap): boolean => to - from >= SHORTEST;

/** The time between the rows that take up time, from one bound to the other. */
function gapsBetween(rows: readonly TimedRow[], bounds: Gap): Gap[] {
  const gaps: Gap[] = [];
  let start = bounds.from;
  for (const { span } of rows) {
    gaps.push({ from: start, to: Math.min(span.from, bounds.to) });
    start = Math.max(start, span.to);
  }
  return [...gaps, { from: start, to: bounds.to }].filter(isLong);
}

/** Cuts a gap where items begin that won't stay there; too short a piece goes with its neighbour. */
function piecesOf({ from, to }: Gap, cuts: readonly number[]): Gap[] {
  const pieces: Gap[] = [];
  let start = from;
  for (const cut of [...cuts.filter((instant) => from < instant && instant < to), to]) {
    const piece = { from: start, to: cut };
    if (!isLong(piece) && cut !== to) continue;
    const last = pieces.at(-1);
    if (last && !isLong(piece)) last.to = cut;
    else pieces.push(piece);
    start = cut;
  }
  return pieces;
}

/** The free time of a day of at least half an hour; `rows` are in order of time. */
export function freeRows(
  rows: readonly TimedRow[],
  date: DateKey,
  zone: string,
  range: AgendaRange | undefined,
): AgendaFreeRow[] {
  const occupying = rows.filter((row) => !isFreed(row));
  const cuts = rows.filter(isFreed).map(({ span }) => span.from);
  const bounds = {
    from: range ? boundOf(date, range.startMinute, zone) : (occupying[0]?.span.from ?? 0),
    to: range ? boundOf(date, range.endMinute, zone) : (occupying.at(-1)?.span.to ?? 0),
  };
  return gapsBetween(occupying, bounds)
    .flatMap((gap) => piecesOf(gap, cuts))
    .map(({ from, to }) => ({
      kind: 'free',
      start: zonedClock(from, zone).minute,
      end: range && to === bounds.to ? range.endMinute : zonedClock(to, zone).minute,
      minutes: (to - from) / MINUTE,
    }));
}
