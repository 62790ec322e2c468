/** How the body stands and where it looks, in units of the figure's grid (24 a side) and in degrees clockwise. */
export interface AgentPose {
  /** The gaze, to the right and down. */
  gx: number;
  gy: number;
  /** The whole body, downwards. */
  by: number;
  rot: number;
  sx: number;
  sy: number;
}

/** How far the prop of each activity is shown, by the activity's index. */
export type Presences = readonly [number, number, number, number, number];

/** Everything that is drawn of one frame; what has no unit runs from 0 to 1. */
export interface AgentFrame extends AgentPose {
  blink: number;
  /** How far the right eye is open; it closes into the wink. */
  rightEye: number;
  /** Whether the mark of the wink stands in for the right eye. */
  wink: number;
  smile: number;
  pres: Presences;
  /** Seconds of thinking, for the dots of the thought bubble; −1 holds them still. */
  dotsT: number;
  /** How much of each line on the paper is read. */
  read: readonly [number, number, number];
  /** The change to the next page. */
  swap: number;
  /** Days that the strip has moved on, with fractions while it slides. */
  scroll: number;
  /** The mark on the day that was found. */
  found: number;
  /** The turning calendar page: 0 lies flat, 1 is gone. */
  flip: number;
  /** The ring round the picked date. */
  pick: number;
  /** How much of the ink line is written, and how dark it still is. */
  write: number;
  fade: number;
}

export const rest: AgentPose = { gx: 0, gy: 0, by: 0, rot: 0, sx: 1, sy: 1 };

/** The figure at rest, winking and smiling. */
export const settledFrame: AgentFrame = {
  ...rest,
  blink: 0,
  rightEye: 0,
  wink: 1,
  smile: 1,
  pres: [0, 0, 0, 0, 0],
  dotsT: -1,
  read: [0, 0, 0],
  swap: 0,
  scroll: 0,
  found: 0,
  flip: 0,
  pick: 0,
  write: 0,
  fade: 1,
};
