import { type AgentFrame, type AgentPose, rest } from './agentFrame';
import { clamp, easeIn, easeOut, lerp } from './easing';

/** In seconds: the first and the last from the start of the hop, the others from the moment the props are gone. */
export const READY_TIMING = {
  propsOut: 0.14,
  crouch: 0.09,
  peak: 0.23,
  land: 0.4,
  settled: 0.5,
  reducedPeak: 0.12,
};

const HOP = 5.5;

/** The body `r` seconds into the hop that began from a pose: back to the middle, crouch, up, down, landing. */
export const hopPose = (r: number, from: AgentPose): AgentPose => {
  'worklet';
  const { propsOut, crouch, peak, land, settled } = READY_TIMING;
  const t = r - propsOut;
  if (t < 0) {
    const k = clamp(r / propsOut, 0, 1);
    return {
      ...rest,
      gx: lerp(from.gx, 0, k),
      gy: lerp(from.gy, 0, k),
      by: lerp(from.by, 0, k),
      rot: lerp(from.rot, 0, k),
    };
  }
  if (t < crouch) {
    const k = easeOut(t / crouch);
    return { ...rest, sx: 1 + 0.06 * k, sy: 1 - 0.12 * k };
  }
  if (t < peak) {
    const k = easeOut((t - crouch) / (peak - crouch));
    return { ...rest, by: -HOP * k, sx: lerp(1.06, 0.97, k), sy: lerp(0.88, 1.05, k) };
  }
  if (t < land) {
    const k = (t - peak) / (land - peak);
    return { ...rest, by: -HOP * (1 - easeIn(k)), sx: lerp(0.97, 1, k), sy: lerp(1.05, 1, k) };
  }
  if (t < settled) {
    const q = Math.sin((Math.PI * (t - land)) / (settled - land));
    return { ...rest, sx: 1 + 0.035 * q, sy: 1 - 0.07 * q };
  }
  return rest;
};

/** The right eye, from the top of a hop on: it shuts, then the mark of the wink takes its place. */
export const closingEye = (sincePeak: number): Pick<AgentFrame, 'rightEye' | 'wink'> => {
  'worklet';
  const k = clamp(sincePeak / 0.07, 0, 1);
  return { rightEye: 1 - k, wink: k === 1 ? 1 : 0 };
};
