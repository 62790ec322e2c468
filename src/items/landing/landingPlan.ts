import { type DateKey, layoutEvents, type Occurrence, type ScheduleItem } from '@/core';
import { blockHeight, layoutReminders, MARKER_SIZE, minutesToHeight, pillTop } from '../hourGrid';
import { isSame, type LandingChanges } from './landingChanges';
import {
  changeCount,
  entriesOn,
  entryKey,
  type LandingEntry,
  type LandingPair,
  movedPairs,
  pairEntries,
} from './landingPairs';

/** With more moving cards than these, none is animated. */
export const LANDING_LIMIT = 8;

export const LANDING_STAGGER = 40;
const LAST_STEP = 4;

/** Larger than any top within a day. */
const DAY_WEIGHT = 100_000;

/** The place of one occurrence on the timeline. */
export type LandingSlot =
  | { shape: 'block'; day: number; top: number; height: number; column: number; columns: number }
  | { shape: 'dot'; day: number; top: number; left: number };

export interface LandingCard {
  key: string;
  kind: 'move' | 'enter' | 'exit' | 'reflow';
  from: LandingSlot | null;
  to: LandingSlot | null;
  before: Occurrence | null;
  after: Occurrence | null;
  /** In milliseconds. */
  delay: number;
  ring: boolean;
}

export interface LandingPlan {
  cards: LandingCard[];
  /** The occurrences to ring. */
  rings: Set<string>;
  /** The occurrences whose own block or marker is hidden while the cards play. */
  hidden: Set<string>;
  count: number;
  /** The minutes of the day that the changes cover. */
  span: { start: number; end: number } | null;
}

export interface LandingPlanInput {
  before: readonly ScheduleItem[];
  after: readonly ScheduleItem[];
  changes: LandingChanges;
  /** The shown days in screen order. */
  days: readonly DateKey[];
  zone: string;
  hourHeight: number;
  /** The width of one day column. */
  width: number;
  limit?: number;
}

/** Where a day's occurrences stand; none for those without a block or marker of their own. */
function slotsFor(
  occurrences: readonly Occurrence[],
  day: number,
  hourHeight: number,
  width: number,
): Map<string, LandingSlot> {
  const slots = new Map<string, LandingSlot>();
  for (const event of layoutEvents(occurrences)) {
    const { column, columns, displayStartMinute, displayDuration } = event;
    if (columns > 2) continue;
    slots.set(entryKey(event), {
      shape: 'block',
      day,
      top: minutesToHeight(displayStartMinute, hourHeight) + 2,
      height: blockHeight(displayDuration, hourHeight),
      column,
      columns,
    });
  }
  for (const marker of layoutReminders(occurrences, hourHeight, width)) {
    const [reminder, ...others] = marker.items;
    if (!reminder || others.length > 0 || marker.nearby) continue;
    const top = marker.top + pillTop(marker, hourHeight);
    slots.set(entryKey(reminder), { shape: 'dot', day, top, left: marker.lane * MARKER_SIZE });
  }
  return slots;
}

const slotOf = (
  slots: readonly ReadonlyMap<string, LandingSlot>[],
  entry: LandingEntry | null,
): LandingSlot | null => (entry && slots[entry.day]?.get(entryKey(entry.occurrence))) ?? null;

function cardOf(
  { before, after }: LandingPair,
  from: LandingSlot | null,
  to: LandingSlot | null,
  moves: boolean,
): LandingCard | null {
  const shown = after ?? before;
  if (!shown || (!from && !to)) return null;
  if (!moves && (!from || !to || isSame(from, to))) return null;
  return {
    key: `${entryKey(shown.occurrence)}|${shown.day}`,
    kind: moves ? (from && to ? 'move' : to ? 'enter' : 'exit') : 'reflow',
    from,
    to,
    before: before?.occurrence ?? null,
    after: after?.occurrence ?? null,
    delay: 0,
    ring: moves && to !== null,
  };
}

const position = ({ to, from }: LandingCard): number => {
  const slot = to ?? from;
  return slot ? slot.day * DAY_WEIGHT + slot.top : 0;
};

const shownOf = ({ after, before }: LandingCard): Occurrence | null => after ?? before;

/** The moving cards with their delays: one after the other, but a linked reminder lands with its event. */
function staggered(moving: readonly LandingCard[]): LandingCard[] {
  const sorted = [...moving].sort((a, b) => position(a) - position(b));
  const parentOf = (card: LandingCard): LandingCard | undefined => {
    const event = shownOf(card)?.linkedEventId;
    return event ? sorted.find((other) => other !== card && shownOf(other)?.id === event) : undefined;
  };
  const delays = new Map(
    sorted
      .filter((card) => !parentOf(card))
      .map((card, index) => [card, Math.min(index, LAST_STEP) * LANDING_STAGGER]),
  );
  return sorted.map((card) => ({ ...card, delay: delays.get(parentOf(card) ?? card) ?? 0 }));
}

function spanOf(moved: readonly LandingPair[]): LandingPlan['span'] {
  const timed = moved
    .flatMap(({ before, after }) => [before, after])
    .flatMap((entry) => (entry && !entry.occurrence.allDay ? [entry.occurrence] : []));
  if (timed.length === 0) return null;
  return {
    start: Math.min(...timed.map(({ displayStartMinute }) => displayStartMinute)),
    end: Math.max(...timed.map((each) => each.displayStartMinute + each.displayDuration)),
  };
}

/** How the changes between two schedules are brought onto the shown days. */
export function landingPlan({
  before,
  after,
  changes,
  days,
  zone,
  hourHeight,
  width,
  limit = LANDING_LIMIT,
}: LandingPlanInput): LandingPlan {
  const [old, fresh] = [entriesOn(before, days, zone), entriesOn(after, days, zone)];
  const slotsOf = (entries: readonly LandingEntry[]) =>
    days.map((_, day) => {
      const occurrences = entries.filter((entry) => entry.day === day).map(({ occurrence }) => occurrence);
      return slotsFor(occurrences, day, hourHeight, width);
    });
  const [fromSlots, toSlots] = [slotsOf(old), slotsOf(fresh)];

  const pairs = pairEntries(old, fresh);
  const moved = movedPairs(pairs, changes);
  const moves = new Set(moved);
  const found = pairs.flatMap((pair) => {
    const [from, to] = [slotOf(fromSlots, pair.before), slotOf(toSlots, pair.after)];
    return cardOf(pair, from, to, moves.has(pair)) ?? [];
  });

  const moving = staggered(found.filter(({ kind }) => kind !== 'reflow'));
  const reflowing = found
    .filter(({ kind }) => kind === 'reflow')
    .map((card) => {
      const first = moving.find(({ to, from }) => (to ?? from)?.day === card.to?.day);
      return { ...card, delay: first?.delay ?? 0 };
    });
  const plays = moving.length > 0 && moving.length <= limit;
  const cards = plays ? [...moving, ...reflowing].sort((a, b) => a.delay - b.delay) : [];
  return {
    cards,
    rings: new Set(moved.flatMap((pair) => pair.after?.occurrence.occurrenceId ?? [])),
    hidden: new Set(cards.flatMap((card) => (card.to && card.after ? [card.after.occurrenceId] : []))),
    count: changeCount(moved, changes),
    span: spanOf(moved),
  };
}

export interface LandingScrollInput {
  span: LandingPlan['span'];
  anchorMinute?: number | null;
  current: number;
  viewport: number;
  content: number;
  hourHeight: number;
}

/** The offset that brings the span into view, moved only when it isn't. */
export function landingScroll(input: LandingScrollInput): number {
  const { span, anchorMinute, current, viewport, content, hourHeight } = input;
  if (!span || viewport <= 0) return current;
  const [top, bottom] = [minutesToHeight(span.start, hourHeight), minutesToHeight(span.end, hourHeight)];
  if (top >= current && bottom <= current + viewport) return current;
  const target =
    bottom - top <= viewport
      ? (top + bottom) / 2 - viewport / 2
      : minutesToHeight(anchorMinute ?? span.start, hourHeight) - hourHeight;
  return Math.min(Math.max(0, target), Math.max(0, content - viewport));
}

/** Whether an all-day occurrence is among those to ring. */
export const landingOpensAllDay = (
  rings: ReadonlySet<string>,
  days: readonly (readonly Occurrence[])[],
): boolean =>
  days.some((occurrences) =>
    occurrences.some(({ allDay, occurrenceId }) => allDay && rings.has(occurrenceId)),
  );
