import type { ActivityIndex } from './activities';
import { type AgentFrame, type AgentPose, type Presences, rest, settledFrame } from './agentFrame';
import { type AgentState, MIPO_DWELL, READY, STILL, WORKING } from './agentState';
import { clamp, lerp } from './easing';
import { closingEye, hopPose, READY_TIMING } from './hop';
import { awakeFrame, workingFrame } from './workingFrame';

/** Seconds in which a prop comes and goes. */
const PROP_IN = 0.22;
const PROP_OUT = 0.14;
/** A prop comes only once the others are as faint as this. */
const GONE = 0.02;
/** Time constant of the working body, in seconds. */
const GLIDE = 0.1;

/** The props after a step: the one of `shown` comes as soon as the others are gone, the rest go. */
const stepPresences = (pres: Presences, shown: ActivityIndex | undefined, dt: number): Presences => {
  'worklet';
  const hindered = pres.some((presence, index) => index !== shown && presence > GONE);
  const next = (index: ActivityIndex): number =>
    index === shown && !hindered
      ? Math.min(1, pres[index] + dt / PROP_IN)
      : Math.max(0, pres[index] - dt / PROP_OUT);
  return [next(0), next(1), next(2), next(3), next(4)];
};

const glidePose = (from: AgentPose, to: AgentPose, k: number): AgentPose => {
  'worklet';
  return {
    gx: lerp(from.gx, to.gx, k),
    gy: lerp(from.gy, to.gy, k),
    by: lerp(from.by, to.by, k),
    rot: lerp(from.rot, to.rot, k),
    sx: lerp(from.sx, to.sx, k),
    sy: lerp(from.sy, to.sy, k),
  };
};

const hopFace = (r: number, reduced: boolean): Pick<AgentFrame, 'rightEye' | 'wink' | 'smile'> => {
  'worklet';
  const { propsOut, peak, reducedPeak } = READY_TIMING;
  const sincePeak = reduced ? r - reducedPeak : r - propsOut - peak;
  if (sincePeak < 0) return { rightEye: 1, wink: 0, smile: 0 };
  if (reduced) return { rightEye: 0, wink: 1, smile: 1 };
  return { ...closingEye(sincePeak), smile: clamp(sincePeak / 0.1, 0, 1) };
};

export interface AgentStep {
  state: AgentState;
  frame: AgentFrame;
  /** In the one step that brings the hop to its top, and in the one that ends it. */
  peak: boolean;
  settled: boolean;
}

/** Moves a figure on by `dt` seconds. */
export const stepAgent = (state: AgentState, dt: number, reduced: boolean): AgentStep => {
  'worklet';
  const { mode, queued } = state;
  const clock = state.clock + dt;
  const isDue = mode === WORKING && queued !== -1 && clock - state.since >= MIPO_DWELL;
  const activity = isDue ? queued : state.activity;
  const since = isDue ? clock : state.since;
  const pres = stepPresences(state.pres, mode === WORKING ? activity : undefined, dt);
  const next: AgentState = { ...state, clock, activity, since, queued: isDue ? -1 : queued, pres };

  if (mode === WORKING) {
    const work = workingFrame(activity, clock - since, reduced);
    const pose = glidePose(state.pose, work, reduced ? 1 : 1 - Math.exp(-dt / GLIDE));
    return { state: { ...next, pose }, frame: { ...work, ...pose, pres }, peak: false, settled: false };
  }

  const { propsOut, peak, settled, reducedPeak } = READY_TIMING;
  const r = clock - state.readyAt;
  const isTop = mode === READY && !state.peaked && r >= (reduced ? reducedPeak : propsOut + peak);
  if (mode === STILL || r >= (reduced ? reducedPeak : propsOut + settled)) {
    const still: AgentState = { ...next, mode: STILL, peaked: state.peaked || isTop, pose: rest };
    return { state: still, frame: settledFrame, peak: isTop, settled: mode === READY };
  }
  const pose = reduced ? rest : hopPose(r, state.from);
  return {
    state: { ...next, peaked: state.peaked || isTop, pose },
    frame: { ...awakeFrame, ...hopFace(r, reduced), ...pose, pres },
    peak: isTop,
    settled: false,
  };
};

/** Whether a state draws the same from now on: at rest, or at work where motion is reduced and the prop is up. */
export const isResting = (state: AgentState, reduced: boolean): boolean => {
  'worklet';
  if (state.mode !== WORKING) return state.mode === STILL;
  const isSettled = state.queued === -1 && state.clock - state.since >= MIPO_DWELL;
  return reduced && isSettled && state.pres[state.activity] === 1;
};
