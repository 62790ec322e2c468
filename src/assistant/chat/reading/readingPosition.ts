import { createPublished, type Readable } from '@/state';
import type { ScrollMetrics } from '@/ui';
import { isSavedTurn } from '../../conversation/conversationState';

/** A place in the chat that stays the same when earlier turns come in above it. */
interface TurnPlace {
  turnId: string;
  /** How far below the turn's top. */
  offset: number;
}

/** Where a conversation was left, and the last reply that the user has seen. */
export interface ReadingPlace {
  top?: TurnPlace;
  seen?: string;
}

export type ReadingMemory = Map<string, ReadingPlace>;

export interface ReadingInputs {
  /** The turns in their places, in order. */
  turnIds: readonly string[];
  /** Earlier turns are still to come in above them. */
  hasEarlier?: boolean;
  /** Later turns are still to come in below them. */
  hasLater?: boolean;
  conversationId?: string;
  /** The last turn of the user. */
  anchorId?: string;
  /** The turn that is on its way to the assistant. */
  sentId?: string;
  /** The last turn of the assistant. */
  replyId?: string;
  /** The reply that has just come. */
  freshReplyId?: string;
  /** Nothing shall move by itself. */
  reduced: boolean;
}

export interface ReadingPosition extends Readable<number> {
  /** The turn at which a conversation was left, unless a reply has come since. */
  leftAt(conversationId: string | undefined, replyId: string | undefined): string | undefined;
  follow(inputs: ReadingInputs): void;
  onMetrics(metrics: ScrollMetrics): void;
  onListLayout(top: number, height: number): void;
  onTurnLayout(id: string, height: number): void;
}

/** Between one turn and the next. */
export const TURN_GAP = 20;

/** The sheet's content begins so far below the top of its scroll view, and ends so far above its end. */
const INSET = { top: 8, bottom: 24 };
const GAP_ABOVE = 12;
/** A turn is in view with its top this far inside the window; the upper edge forgives a little. */
const IN_VIEW = { above: 4, below: 60 };

/** Keeps the chat where it is read. What it publishes is the height of the blank space below the turns. */
export function createReadingPosition(
  scrollTo: (y: number, animated: boolean) => void,
  memory: ReadingMemory,
): ReadingPosition {
  const space = createPublished(0);
  let inputs: ReadingInputs = { turnIds: [], reduced: false };
  let metrics: ScrollMetrics = { y: 0, viewport: 0, content: 0 };
  let list = { top: 0, height: 0 };
  const heights = new Map<string, number>();
  let mode: 'restore' | 'anchor' | 'saved' | 'hold' | null = 'restore';
  let held: TurnPlace | undefined;
  let freshReply: string | undefined;
  let isUnseen = false;

  /** By the heights above it: browsers don't tell when a turn has only changed its place. */
  const topOf = (id: string | undefined): number | undefined => {
    const above = id === undefined ? -1 : inputs.turnIds.indexOf(id);
    if (above < 0) return undefined;
    return inputs.turnIds.slice(0, above).reduce<number | undefined>((top, other) => {
      const height = heights.get(other);
      return top === undefined || height === undefined ? undefined : top + height + TURN_GAP;
    }, INSET.top + list.top);
  };
  const placeAt = (y: number): TurnPlace | undefined => {
    let place: TurnPlace | undefined;
    let top = INSET.top + list.top;
    for (const turnId of inputs.turnIds) {
      if (place && top > y) break;
      place = { turnId, offset: y - top };
      top += (heights.get(turnId) ?? 0) + TURN_GAP;
    }
    return place;
  };
  const offsetOf = (place: TurnPlace | undefined): number | undefined => {
    const top = topOf(place?.turnId);
    return place && top !== undefined ? top + place.offset : undefined;
  };
  const placeNow = (): ReadingPlace | undefined => memory.get(inputs.conversationId ?? '');
  const remember = (change: Partial<ReadingPlace>): void => {
    const { conversationId } = inputs;
    if (conversationId) memory.set(conversationId, { ...placeNow(), ...change });
  };
  const isInView = (top: number): boolean =>
    top >= metrics.y - IN_VIEW.above && top <= metrics.y + metrics.viewport - IN_VIEW.below;
  const settle = (y?: number, animated = false): void => {
    mode = null;
    if (y !== undefined) scrollTo(Math.max(0, y), animated);
  };

  /** The height of the content without the blank space. */
  const bareHeight = (): number => INSET.top + list.top + list.height + INSET.bottom;
  /** Sizes come one after the other: until the content holds the list and its space, it can't be scrolled right. */
  const isLaidOut = (): boolean =>
    list.height > 0 && metrics.content >= Math.floor(bareHeight() + space.snapshot());

  /** Room for the user's last turn to stand at the top of the window, however little follows it. */
  const makeRoom = (anchorTop: number | undefined): void => {
    const wanted =
      anchorTop === undefined
        ? 0
        : Math.max(0, Math.ceil(anchorTop - GAP_ABOVE + metrics.viewport - bareHeight()));
    if (Math.abs(wanted - space.snapshot()) > 1) space.set(wanted);
  };

  /** Goes back to where the conversation was left, or to the reply that came since. */
  const restore = (): void => {
    const { replyId, hasLater = false } = inputs;
    const { viewport, content } = metrics;
    if (content <= viewport) {
      if (hasLater) return;
      settle();
      remember({ seen: replyId });
      return;
    }
    const place = placeNow();
    const replyTop = topOf(replyId);
    if (!replyId || place?.seen === replyId) {
      const y = offsetOf(place?.top);
      if (y !== undefined) {
        if (y <= content - viewport || !hasLater) settle(Math.min(y, content - viewport));
      } else if (!place?.top || !(inputs.hasEarlier || inputs.turnIds.includes(place.top.turnId))) settle();
    } else if (replyTop !== undefined) {
      settle(replyTop - GAP_ABOVE);
      remember({ seen: replyId });
    }
  };

  /** Earlier turns have come in above those that are read: these stay where they are. */
  const makeWay = (before: ReadingInputs, place: TurnPlace | undefined): void => {
    const [first] = before.turnIds;
    if (first === undefined || inputs.turnIds.indexOf(first) <= 0) return;
    const start = INSET.top + list.top;
    list.height += (topOf(first) ?? start) - start;
    if (mode !== null && mode !== 'hold') return;
    mode = 'hold';
    held = place;
    // A browser shows it at once; a phone has to lay it out before it can scroll there.
    const y = offsetOf(place);
    if (y !== undefined) scrollTo(y, false);
  };

  const update = (): void => {
    const { anchorId, replyId } = inputs;
    // Without a turn the conversation may still be on its way from the device.
    if (metrics.viewport === 0 || !(anchorId || replyId)) return;
    const anchorTop = topOf(anchorId);
    makeRoom(anchorTop);
    if (mode === 'restore' && isLaidOut()) restore();
    const heldOffset = offsetOf(held);
    if (mode === 'hold' && heldOffset !== undefined && isLaidOut()) settle(heldOffset);
    // Its own height comes last: an answered question above it has shrunk by then.
    if (mode === 'anchor' && anchorTop !== undefined && heights.has(anchorId ?? '') && isLaidOut()) {
      // Turns that come in above would stop a motion halfway.
      settle(anchorTop - GAP_ABOVE, !inputs.reduced && !inputs.hasEarlier);
    }
    const replyTop = topOf(replyId);
    if (mode === 'saved' && replyTop !== undefined && heights.has(replyId ?? '') && isLaidOut()) {
      settle(Math.min(replyTop - GAP_ABOVE, metrics.content - metrics.viewport), !inputs.reduced);
      remember({ seen: replyId });
    }
    if (freshReply !== undefined && freshReply === replyId && replyTop !== undefined) {
      freshReply = undefined;
      if (isInView(replyTop)) remember({ seen: replyId });
      else isUnseen = true;
    }
  };

  return {
    snapshot: space.snapshot,
    subscribe: space.subscribe,
    leftAt(conversationId, replyId) {
      const place = memory.get(conversationId ?? '');
      return place?.seen === replyId ? place?.top?.turnId : undefined;
    },
    follow(next) {
      const before = inputs;
      const place = placeAt(metrics.y);
      inputs = next;
      makeWay(before, place);
      if (next.sentId && next.sentId !== before.sentId) {
        isUnseen = false;
        mode = 'anchor';
      }
      // What was saved, and whether it will ring, stands below all that was said.
      if (before.replyId && next.replyId !== before.replyId && isSavedTurn(next.replyId)) mode = 'saved';
      if (next.freshReplyId && next.freshReplyId !== before.freshReplyId) freshReply = next.freshReplyId;
      update();
    },
    onMetrics(next) {
      metrics = next;
      if (mode !== 'restore' && mode !== 'hold') remember({ top: placeAt(next.y) });
      const replyTop = topOf(inputs.replyId);
      if (isUnseen && replyTop !== undefined && isInView(replyTop)) {
        isUnseen = false;
        remember({ seen: inputs.replyId });
      }
      update();
    },
    onListLayout(top, height) {
      list = { top, height };
      update();
    },
    onTurnLayout(id, height) {
      heights.set(id, height);
      update();
    },
  };
}
