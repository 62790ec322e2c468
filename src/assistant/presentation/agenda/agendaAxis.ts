/*
 * Works out the time axis shared by several days and cuts each day into free, busy and proposed
 * stretches along it. The axis comes first, since its start and end bound the bars. All times are
 * minutes of the day.
 */
import { DAY_MINUTES } from '@/core';
import type { B2Slot } from '@/data/schemas';
import { isOpen } from './agendaChanges';
import { isTimed, type ReplyAgendaRow } from './agendaRow';
import type { AgendaRange } from './freeRows';

export interface AgendaAxis {
  start: number;
  end: number;
  labels: number[];
}

/** 08:00 to 20:00 always shows. */
const USUAL = { start: 480, end: 1200 };
const LABEL_STEPS = [60, 120, 180, 240, 360];
const LONGEST_STEP = 360;
const SHORTEST_FREE = 30;

const every = (step: number, from: number, to: number): number[] =>
  Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, index) => from + index * step);

/** The minutes that are written over an axis. */
export function axisLabels(start: number, end: number, compact = false): number[] {
  const span = end - start;
  // Compact axes get start, end and a middle in whole hours from the start. The set drops a middle
  // that falls on the end, as with 480 to 540.
  if (compact) return [...new Set([start, start + Math.round(span / 120) * 60, end])];
  const step = LABEL_STEPS.find((minutes) => span % minutes === 0 && span / minutes <= 3);
  if (step) return every(step, start, end);
  // Stopping a minute early leaves out the end: 0 to 1440 gives 0, 360, 720 and 1080. If only the
  // start remains, as with a span of 90 minutes, both ends are written.
  const labels = every(LONGEST_STEP, start, end - 1);
  return labels.length > 1 ? labels : [start, end];
}

/** The one time axis of several days. */
export function agendaAxis(
  days: readonly (readonly ReplyAgendaRow[])[],
  slots: readonly B2Slot[],
  range?: AgendaRange,
  compact = false,
): AgendaAxis {
  const rows = days.flat().filter(isTimed);
  let { start, end } = range ? { start: range.startMinute, end: range.endMinute } : USUAL;
  // An event crossing midnight widens the axis to the whole day, unless a range was given.
  if (!range && rows.some(({ crosses }) => crosses)) [start, end] = [0, DAY_MINUTES];
  else if (!range) {
    const times = [...rows, ...slots];
    // Rounds outward to full hours and can only widen the usual span; without any times it stays
    // as it is.
    start = Math.min(start, ...times.map((time) => Math.floor(time.start / 60) * 60));
    end = Math.max(end, ...times.map((time) => Math.ceil(time.end / 60) * 60));
  }
  return { start, end, labels: axisLabels(start, end, compact) };
}

export interface BarSegment {
  kind: 'free' | 'busy' | 'proposed';
  start: number;
  end: number;
}

const merged = (segments: readonly BarSegment[]): BarSegment[] => {
  const result: BarSegment[] = [];
  for (const segment of segments) {
    const last = result.at(-1);
    // Extending in place is harmless to the input because the result holds copies.
    if (last?.kind === segment.kind) last.end = segment.end;
    else result.push({ ...segment });
  }
  return result;
};

/** The bar of one day: where its time is taken, and where it would be. `slots` are those of that day. */
export function agendaBar(
  rows: readonly ReplyAgendaRow[],
  { start, end }: Pick<AgendaAxis, 'start' | 'end'>,
  slots: readonly B2Slot[] = [],
): BarSegment[] {
  const timed = rows.filter(isTimed);
  // Leaving items are not busy: their old place counts as open, while a new item is busy once
  // saved.
  const busy = timed.filter(({ change }) => !change || (change.role === 'new' && change.status === 'saved'));
  const proposed = [
    ...slots,
    ...timed.filter(({ change }) => change !== undefined && change.role === 'new' && isOpen(change)),
  ];
  const bounds = [...busy, ...proposed]
    .flatMap((time) => [time.start, time.end])
    .filter((minute) => start < minute && minute < end);
  // The set prevents empty stretches when times coincide, and the comparator is needed because the
  // default sort compares as text.
  const edges = [...new Set([start, ...bounds, end])].sort((a, b) => a - b);
  const stretches = edges.slice(1).map((to, index): BarSegment => {
    const from = edges[index] ?? start;
    // Testing the first minute is enough: every start and end inside the axis is an edge, so
    // nothing begins or stops within a stretch.
    const covers = (time: { start: number; end: number }) => time.start <= from && from < time.end;
    // A proposal wins where it overlaps something busy.
    const kind = proposed.some(covers) ? 'proposed' : busy.some(covers) ? 'busy' : 'free';
    return { kind, start: from, end: to };
  });
  const filled = merged(stretches).map((segment): BarSegment => {
    const isShort = segment.kind === 'free' && segment.end - segment.start < SHORTEST_FREE;
    return isShort ? { ...segment, kind: 'busy' } : segment;
  });
  // Merged a second time because a filled gap now touches busy neighbours: 9:00–9:20 between two
  // events joins them into one.
  return merged(filled);
}
