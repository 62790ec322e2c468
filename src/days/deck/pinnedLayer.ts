/** How far the lower edges of stacked cards lie apart. */
export const pinnedReveal = 10;

const SHRINK = 0.05;
const FADE = 0.15;
const SWING = 0.55;

/** How far beyond the edge a card waits that comes back to the front. */
export const BEYOND = 32;

export interface LayerPose {
  opacity: number;
  /** Of the card's texts: only the front card shows any. */
  foregroundOpacity: number;
  zIndex: number;
  x: number;
  y: number;
  scale: number;
}

/**
 * Where a card of the deck is while a move runs: forward the front card swings out and goes to the back, backward
 * the last one slides in over the others. `place` 0 is the front.
 */
export function pinnedLayer(
  place: number,
  count: number,
  progress: number,
  width: number,
  direction: number,
  height = 280,
): LayerPose {
  'worklet';
  const deepest = Math.min(count - 1, 2);
  const forward = direction >= 0;
  const moves = count > 1 && place === (forward ? 0 : count - 1);
  if (moves && !forward && progress > 0) {
    const x = (progress - 1) * (width + BEYOND);
    return { opacity: 1, foregroundOpacity: 1, zIndex: 20, x, y: 0, scale: 1 };
  }
  const own = forward ? deepest * progress : deepest * (1 - progress);
  const depth = moves ? own : place + (forward ? -progress : progress);
  const visible = depth <= 2 ? 1 : Math.max(0, 3 - depth);
  const fade = moves && count > 3 ? (forward ? 1 - progress : progress) : 1;
  const scale = 1 - Math.min(depth, 3) * SHRINK;
  const texts = forward
    ? [1 - progress, progress][place]
    : moves
      ? progress
      : place === 0
        ? 1 - progress
        : undefined;
  const inFront = forward ? progress < 0.5 : progress >= 0.5;
  return {
    opacity: visible * fade * (1 - Math.min(depth, 2) * FADE),
    foregroundOpacity: texts ?? 0,
    zIndex: moves ? (inFront ? 20 : 0) : 10 - Math.floor(depth + 0.5),
    x: moves && progress > 0 && progress < 1 ? -direction * Math.sin(Math.PI * progress) * width * SWING : 0,
    y: depth * pinnedReveal + ((1 - scale) * height) / 2,
    scale,
  };
}

const COMMIT_SHARE = 0.22;
const FLICK = { distance: 12, velocity: 650 };

/** Whether a swipe that was let go completes its move. */
export function pinnedSwipeCommits(distance: number, velocity: number, width: number): boolean {
  'worklet';
  if (Math.abs(distance) > COMMIT_SHARE * width) return true;
  return (
    Math.abs(distance) > FLICK.distance &&
    Math.abs(velocity) > FLICK.velocity &&
    Math.sign(velocity) === Math.sign(distance)
  );
}
