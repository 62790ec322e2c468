/**
 * Zone clocks as plain arithmetic on minutes since 1970-01-01 00:00. A schedule needs tens of thousands of
 * readings at once and the platform's formatter is slow, so it is only asked how far a zone is from UTC every
 * few days, and where that changed.
 */

import type { AmbiguousChoice } from '../types';
import { DAY_MINUTES, dayNumber } from './dateKeys';
import { platformReading } from './platformClock';

const MINUTE = 60_000;

/** No zone has changed its clock twice within six days since 1970: a span this long holds one change at most. */
const SPAN = 4 * DAY_MINUTES;
const MOST_SPANS = 1000;

/** From 2012 to 2039 four weeks pass between two changes of a clock, so that many spans can be looked at together. */
const TOGETHER = 5;
const CALM_SINCE = Math.ceil(Date.UTC(2012, 0, 1) / MINUTE / SPAN);
const CALM_UNTIL = Math.floor(Date.UTC(2040, 0, 1) / MINUTE / SPAN);

/** More than any zone is from UTC. */
const FARTHEST = 16 * 60;

/**
 * How many minutes a zone is ahead of UTC during a span: `before` the minute of the change and `after` it.
 */
interface OffsetSpan {
  before: number;
  after: number;
  change: number;
}

const zones = new Map<string, Map<number, OffsetSpan>>();

/** Two days before the last date that has a key: from then on a zone's clock stays as it is. */
const LAST_READING = dayNumber('9999-12-29') * DAY_MINUTES;

function readOffset(minutes: number, zone: string): number {
  const read = Math.min(minutes, LAST_READING);
  const { date, minute } = platformReading(read * MINUTE, zone);
  return dayNumber(date) * DAY_MINUTES + minute - read;
}

/** The steady clock of several spans around one, learnt from their two ends alone; undefined where it changes. */
function steadySpan(spans: Map<number, OffsetSpan>, index: number, zone: string): OffsetSpan | undefined {
  const first = index - (index % TOGETHER);
  const next = first + TOGETHER;
  if (first < CALM_SINCE || next > CALM_UNTIL) return undefined;
  const before = spans.get(first - 1)?.after ?? readOffset(first * SPAN, zone);
  const after = spans.get(next)?.before ?? readOffset(next * SPAN, zone);
  if (before !== after) return undefined;
  const steady = { before, after, change: Number.POSITIVE_INFINITY };
  for (let other = first; other < next; other++) spans.set(other, steady);
  return steady;
}

function findSpan(spans: Map<number, OffsetSpan>, index: number, zone: string): OffsetSpan {
  const start = index * SPAN;
  const before = spans.get(index - 1)?.after ?? readOffset(start, zone);
  const after = spans.get(index + 1)?.before ?? readOffset(start + SPAN, zone);
  let last = start;
  let change = start + SPAN;
  while (before !== after && change - last > 1) {
    const middle = Math.floor((last + change) / 2);
    if (readOffset(middle, zone) === before) last = middle;
    else change = middle;
  }
  const span = { before, after, change };
  spans.set(index, span);
  return span;
}

function offsetAt(minutes: number, zone: string): number {
  let spans = zones.get(zone);
  if (!spans) {
    spans = new Map();
    zones.set(zone, spans);
  }
  const index = Math.floor(minutes / SPAN);
  let span = spans.get(index);
  if (!span) {
    if (spans.size >= MOST_SPANS) spans.clear();
    span = steadySpan(spans, index, zone) ?? findSpan(spans, index, zone);
  }
  return minutes < span.change ? span.before : span.after;
}

/** The wall clock of an instant in a zone. */
export function clockMinutes(instant: number, zone: string): number {
  const minutes = Math.floor(instant / MINUTE);
  return minutes + offsetAt(minutes, zone);
}

/**
 * The instant of a minute on a day of a zone's clock; null when the clock skips it. Of a time that the clock
 * repeats, `choice` takes the earlier or the later one.
 */
export function instantAt(
  day: number,
  minute: number,
  zone: string,
  choice: AmbiguousChoice = 'earlier',
): number | null {
  const wall = day * DAY_MINUTES + minute;
  const before = offsetAt(wall - FARTHEST, zone);
  const after = offsetAt(wall + FARTHEST, zone);
  if (before === after) return (wall - before) * MINUTE;
  const instants = [wall - before, wall - after].filter(
    (minutes) => minutes + offsetAt(minutes, zone) === wall,
  );
  if (instants.length === 0) return null;
  return (choice === 'earlier' ? Math.min(...instants) : Math.max(...instants)) * MINUTE;
}
