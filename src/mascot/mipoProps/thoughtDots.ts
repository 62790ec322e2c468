const WAVE = 1.2;
const RISE = 0.6;
const LAG = 0.22;

/** A dot of the thought bubble after so many seconds of thinking; −1 holds it up. */
export const thoughtDot = (index: number, seconds: number) => {
  'worklet';
  const phase = (((seconds - LAG * index) % WAVE) + WAVE) % WAVE;
  const wave = phase < RISE ? Math.max(0, Math.sin((Math.PI * phase) / RISE)) : 0;
  const lift = seconds < 0 ? 1 : wave;
  return { cy: 0.85 - 0.45 * lift, opacity: 0.35 + 0.65 * lift };
};
