import type { AgentFrame } from '../mipoMotion';

const EYE_Y = 11.63;
/** How much higher than wide an open eye is. */
const EYE_LENGTH = 1.72;
export const LEFT_EYE = 8.4;
export const RIGHT_EYE = 16;

/** An eye around `x`, `width` wide: a capsule that closes to a thin bar. */
export const capsule = (x: number, openness: number, width: number, { gx, gy }: AgentFrame) => {
  'worklet';
  const height = (EYE_LENGTH + width) * Math.max(0.06, openness);
  return {
    x: x - width / 2 + gx,
    y: EYE_Y - height / 2 + gy,
    height,
    ry: Math.min(width / 2, height / 2),
  };
};

/** Stands in for the right eye. */
export const WINK = 'm16.38 10.59-1.81.93 1.68.92';

const PLAIN = 'q1.52 1.1 3.04 0';
const SMILE = 'a1.99 1.99 0 0 0 3.04 0';

/** The mouth, which follows the gaze a little. */
export const mouthPath = (smiles: boolean, { gx, gy }: AgentFrame): string => {
  'worklet';
  return `M${10.47 + 0.35 * gx} ${14.34 + 0.3 * gy}${smiles ? SMILE : PLAIN}`;
};
