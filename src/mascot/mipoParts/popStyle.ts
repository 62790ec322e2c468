import { backOut, clamp } from '../mipoMotion';

/** How a prop looks that has popped in so far. */
export const popStyle = (progress: number) => {
  'worklet';
  const k = clamp(progress, 0, 1);
  const scale = k >= 0.999 ? 1 : Math.max(0.001, backOut(k));
  return { opacity: clamp(2 * k, 0, 1), transform: [{ scale }] };
};
