import { type AgentFrame, settledFrame } from './agentFrame';
import { backOut, clamp, easeIn, easeOut, smooth } from './easing';
import { closingEye } from './hop';

/** To the right and down, each from −1 to 1. */
export interface Direction {
  x: number;
  y: number;
}

export interface GuideLook {
  /** How far the figure has popped in, and how far it has turned towards what it points at. */
  appear: number;
  look: number;
  toward: Direction;
  /** How far it follows the movement that is demonstrated. */
  follow: number;
  demo: Direction;
  /** Seconds since what it points at was done; −1 before. */
  done: number;
}

/** In seconds from the start of the hop. */
export const GUIDE_DONE = { crouch: 0.07, peak: 0.19, land: 0.33, settled: 0.42 };
export const GUIDE_HOP = 4;

const GAZE = 1.1;

type Body = Pick<AgentFrame, 'by' | 'sx' | 'sy'>;

const doneHop = (r: number): Body => {
  'worklet';
  const { crouch, peak, land, settled } = GUIDE_DONE;
  if (r < crouch) {
    const k = easeOut(r / crouch);
    return { by: 0, sx: 1 + 0.05 * k, sy: 1 - 0.1 * k };
  }
  if (r < peak) return { by: -GUIDE_HOP * easeOut((r - crouch) / (peak - crouch)), sx: 1, sy: 1 };
  if (r < land) return { by: -GUIDE_HOP * (1 - easeIn((r - peak) / (land - peak))), sx: 1, sy: 1 };
  if (r < settled) {
    const q = Math.sin((Math.PI * (r - land)) / (settled - land));
    return { by: 0, sx: 1 + 0.03 * q, sy: 1 - 0.06 * q };
  }
  return { by: 0, sx: 1, sy: 1 };
};

const popScale = (appear: number): number => {
  'worklet';
  const a = clamp(appear, 0, 1);
  return a === 1 ? 1 : Math.max(0.001, 0.2 * backOut(a) + 0.8 * a);
};

/** The guide figure as it looks at something, follows a movement, or hops because the thing is done. */
export const guideFrame = (
  { appear, look, toward, follow, demo, done }: GuideLook,
  reduced: boolean,
): AgentFrame => {
  'worklet';
  const turned = reduced ? 1 : smooth(clamp(look, 0, 1));
  const looking: AgentFrame = {
    ...settledFrame,
    gx: GAZE * toward.x * turned,
    gy: GAZE * toward.y * turned,
    by: 0.6 * toward.y * turned,
    rot: (5 * toward.x + (toward.y < 0 ? 6 : 5) * toward.y) * turned,
    rightEye: 1,
    wink: 0,
  };
  if (reduced) return done < 0 ? looking : { ...looking, rightEye: 0, wink: 1 };

  const pop = popScale(appear);
  const gx = clamp(looking.gx + 2.2 * demo.x * follow, -GAZE, GAZE);
  const gy = clamp(looking.gy + 2.2 * demo.y * follow, -GAZE, GAZE);
  const by = looking.by + demo.y * follow;
  const rot = looking.rot + 9 * (demo.x + demo.y) * follow;
  if (done < 0) return { ...looking, gx, gy, by, rot, sx: pop, sy: pop };

  const hop = doneHop(done);
  const back = 1 - clamp(done / 0.1, 0, 1);
  return {
    ...looking,
    ...closingEye(done - GUIDE_DONE.peak),
    gx: gx * back,
    gy: gy * back,
    rot: rot * back,
    by: hop.by,
    sx: hop.sx * pop,
    sy: hop.sy * pop,
  };
};

export interface GuideClock {
  /** Seconds of motion so far. */
  t: number;
  /** When the thing was done; −1 before. */
  doneAt: number;
}

export interface GuideInput {
  toward: Direction;
  demo: Direction;
  follow: number;
  /** Seconds for which something may still move that the figure follows. */
  busyFor: number;
  done: boolean;
  reduced: boolean;
}

export interface GuideStep {
  clock: GuideClock;
  frame: AgentFrame;
  /** Whether nothing moves any more. */
  stop: boolean;
}

/** Moves a guide figure on by `dt` seconds. */
export const guideTick = (clock: GuideClock, dt: number, input: GuideInput): GuideStep => {
  'worklet';
  const { toward, demo, follow, busyFor, done, reduced } = input;
  if (reduced) {
    const look = { appear: 1, look: 1, toward, follow: 0, demo, done: done ? 1 : -1 };
    return { clock, frame: guideFrame(look, true), stop: true };
  }
  const t = clock.t + dt;
  const doneAt = !done ? -1 : clock.doneAt >= 0 ? clock.doneAt : t;
  const sinceDone = doneAt < 0 ? -1 : t - doneAt;
  const frame = guideFrame(
    { appear: t / 0.3, look: (t - 0.4) / 0.35, toward, follow: clamp(follow, 0, 1), demo, done: sinceDone },
    false,
  );
  const hops = done && sinceDone <= GUIDE_DONE.settled + 0.05;
  return { clock: { t, doneAt }, frame, stop: t > Math.max(0.8, busyFor + 0.3) && !hops };
};
