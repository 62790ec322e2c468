import { Easing, ReduceMotion } from 'react-native-reanimated';

const glide = Easing.bezier(0.32, 0.72, 0, 1);

/** The timings and springs of everything that moves. */
export const motion = {
  enter: { duration: 380, easing: glide },
  exit: { duration: 260, easing: glide },
  /** Both directions when motion is reduced. */
  fade: { duration: 180, easing: Easing.out(Easing.quad) },
  /** In milliseconds: new content that fades in at its place. */
  appear: 160,
  settle: { duration: 400, dampingRatio: 1 },
  snap: { duration: 400, dampingRatio: 0.8, overshootClamping: true },
  release: { duration: 300, dampingRatio: 0.8 },
} as const;

/** Whether the animation runtime shall skip an animation; the kit fades by itself and never lets it. */
export const reduceMotionFor = (reduce: boolean): ReduceMotion => {
  'worklet';
  return reduce ? ReduceMotion.Always : ReduceMotion.Never;
};
