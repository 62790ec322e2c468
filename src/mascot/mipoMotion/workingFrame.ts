import { type ActivityIndex, DATES, READING, SEARCHING, THINKING } from './activities';
import { type AgentFrame, settledFrame } from './agentFrame';
import { clamp, lerp, smooth, TAU } from './easing';

/** At work both eyes are open and the mouth is plain. */
export const awakeFrame: AgentFrame = { ...settledFrame, rightEye: 1, wink: 0, smile: 0 };

const BLINK = 0.16;

/** How far the eyes are closed by a blink that first comes at `at` and then once every period. */
export const blinkAt = (t: number, period: number, at: number): number => {
  'worklet';
  const since = (((t - at) % period) + period) % period;
  return since < BLINK ? Math.sin((Math.PI * since) / BLINK) : 0;
};

const LINE = 1.1;
const LINES_READ = 3.3;
const PAGE_CYCLE = 3.9;

const reading = (t: number, float: number): AgentFrame => {
  'worklet';
  const cycle = t % PAGE_CYCLE;
  const line = Math.min(2, Math.floor(cycle / LINE));
  const along = clamp(cycle - LINE * line, 0, 1);
  const reads = cycle < LINES_READ;
  const readOf = (index: number): number => (!reads || index < line ? 1 : index === line ? along : 0);
  return {
    ...awakeFrame,
    gx: reads ? lerp(-0.7, 0.7, along) : 0,
    gy: 0.3 + 0.1 * line,
    by: 0.4 * float,
    rot: -1.5,
    blink: blinkAt(t, PAGE_CYCLE, 3.5),
    read: [readOf(0), readOf(1), readOf(2)],
    swap: reads ? 0 : (cycle - LINES_READ) / (PAGE_CYCLE - LINES_READ),
  };
};

const thinking = (t: number, float: number): AgentFrame => {
  'worklet';
  return {
    ...awakeFrame,
    gx: 0.6 + 0.2 * Math.sin((TAU * t) / 3.2),
    gy: -0.8,
    by: float,
    rot: 1.5,
    blink: blinkAt(t, 3.6, 3.3),
    dotsT: t,
  };
};

const DAY = 0.8;
const SLIDE = 0.45;

/** The strip moves on by a day at a time, and every third is one that was looked for. */
const searching = (t: number, float: number): AgentFrame => {
  'worklet';
  const step = Math.floor(t / DAY);
  const inStep = t - step * DAY;
  const slides = inStep < SLIDE;
  const moved = slides ? smooth(inStep / SLIDE) : 1;
  return {
    ...awakeFrame,
    gx: slides ? lerp(0.45, -0.45, moved) : 0,
    gy: 0.75,
    by: -0.9 + 0.3 * float,
    blink: blinkAt(t, 3.2, 2),
    scroll: step + moved,
    found: (step + 1) % 3 === 0 && !slides ? clamp((inStep - SLIDE) / 0.12, 0, 1) : 0,
  };
};

const PAGE = 0.45;
const PAGES_TURNED = 1.35;

const choosingDates = (t: number, float: number): AgentFrame => {
  'worklet';
  const cycle = t % 2.6;
  const turns = cycle < PAGES_TURNED;
  const leaving = cycle > 2.4 ? 1 - (cycle - 2.4) / 0.2 : 1;
  return {
    ...awakeFrame,
    by: 0.4 * float,
    flip: turns ? (cycle % PAGE) / PAGE : 1,
    pick: turns ? 0 : clamp((cycle - PAGES_TURNED) / 0.2, 0, 1) * leaving,
  };
};

const drafting = (t: number, float: number): AgentFrame => {
  'worklet';
  const cycle = t % 1.8;
  const written = cycle < 1.3 ? cycle / 1.3 : 1;
  return {
    ...awakeFrame,
    gx: lerp(-0.7, 0.8, written),
    gy: 0.55,
    by: 0.4 * float,
    blink: blinkAt(t, 3.6, 3.4),
    write: written,
    fade: cycle < 1.5 ? 1 : 1 - (cycle - 1.5) / 0.3,
  };
};

/** What an activity shows where motion is reduced, by its index. */
const stillFrames: readonly [AgentFrame, AgentFrame, AgentFrame, AgentFrame, AgentFrame] = [
  { ...awakeFrame, gy: 0.35, read: [1, 0.5, 0] },
  { ...awakeFrame, gx: 0.6, gy: -0.8 },
  { ...awakeFrame, gy: 0.75, by: -0.9 },
  { ...awakeFrame, pick: 1 },
  { ...awakeFrame, gx: 0.2, gy: 0.55, write: 0.6 },
];

/** What a figure acts out `t` seconds after an activity began; its body glides towards the pose. */
export const workingFrame = (activity: ActivityIndex, t: number, reduced: boolean): AgentFrame => {
  'worklet';
  if (reduced) return stillFrames[activity];
  const float = -0.7 * (1 - Math.cos((TAU * t) / 1.8));
  if (activity === READING) return reading(t, float);
  if (activity === THINKING) return thinking(t, float);
  if (activity === SEARCHING) return searching(t, float);
  if (activity === DATES) return choosingDates(t, float);
  return drafting(t, float);
};
