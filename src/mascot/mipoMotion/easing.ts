/**
 * Arithmetic for motion, run as worklets. Apart from clamp nothing limits its input, so a progress
 * outside 0 to 1 extrapolates.
 */
export const TAU = 2 * Math.PI;

export const clamp = (value: number, min: number, max: number): number => {
  'worklet';
  return Math.min(max, Math.max(min, value));
};

export const lerp = (from: number, to: number, k: number): number => {
  'worklet';
  return from + (to - from) * k;
};

export const smooth = (k: number): number => {
  'worklet';
  return k * k * (3 - 2 * k);
};

export const easeIn = (k: number): number => {
  'worklet';
  return k * k;
};

export const easeOut = (k: number): number => {
  'worklet';
  return 1 - (1 - k) * (1 - k);
};

/** Overshoots by an eighth before it settles at 1. */
export const backOut = (k: number): number => {
  'worklet';
  const left = k - 1;
  // The coefficients differ by 1, so the curve starts at 0: 1 - 2.9 + 1.9.
  return 1 + 2.9 * left ** 3 + 1.9 * left ** 2;
};
