import { type ActivityIndex, THINKING } from './activities';
import { type AgentPose, type Presences, rest, settledFrame } from './agentFrame';

/** The least time in seconds that an activity shows before another takes its place. */
export const MIPO_DWELL = 1.2;

export const STILL = 0;
export const WORKING = 1;
/** The hop that tells of a complete reply. */
export const READY = 2;

export interface AgentState {
  mode: typeof STILL | typeof WORKING | typeof READY;
  /** Seconds of motion so far; the times below are its readings. */
  clock: number;
  activity: ActivityIndex;
  since: number;
  /** The activity that follows once the current one has shown long enough; −1 for none. */
  queued: ActivityIndex | -1;
  readyAt: number;
  /** Whether the top of the hop was reported. */
  peaked: boolean;
  /** The pose that the hop began from. */
  from: AgentPose;
  pose: AgentPose;
  pres: Presences;
}

export const initialAgentState = (): AgentState => ({
  mode: STILL,
  clock: 0,
  activity: THINKING,
  since: 0,
  queued: -1,
  readyAt: 0,
  peaked: false,
  from: rest,
  pose: rest,
  pres: settledFrame.pres,
});

/** Asks for an activity: a figure at work changes over only after its current one has shown long enough. */
export const workOn = (state: AgentState, activity: ActivityIndex): AgentState => {
  'worklet';
  const { mode, clock, since } = state;
  if (mode === WORKING && activity === state.activity) return { ...state, queued: -1 };
  if (mode === WORKING && clock - since < MIPO_DWELL) return { ...state, queued: activity };
  return { ...state, mode: WORKING, activity, queued: -1, since: clock };
};

/** Begins the hop, from the pose that the figure has. */
export const startReady = (state: AgentState): AgentState => {
  'worklet';
  return { ...state, mode: READY, readyAt: state.clock, peaked: false, from: state.pose, queued: -1 };
};

export const stopWorking = (state: AgentState): AgentState => {
  'worklet';
  return { ...state, mode: STILL, queued: -1, pose: rest, pres: settledFrame.pres };
};

/** What a figure goes on with that takes the place of another: only work is passed on. */
export const inheritWork = (last: AgentState | null | undefined): AgentState | undefined => {
  'worklet';
  return last?.mode === WORKING ? last : undefined;
};
