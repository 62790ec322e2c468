import { useEffect } from 'react';
import {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { reduceMotionFor, useSystemReducedMotion } from '@/ui';

/** In milliseconds: in and out. */
const BREATH = 1600;
const CALM_BREATH = 2400;

/** Lets something fade and come back without end, while it is active. */
export const useBreathingStyle = (active: boolean) => {
  const reduced = useSystemReducedMotion();
  const opacity = useSharedValue(1);
  useEffect(() => {
    if (!active) return;
    const duration = (reduced ? CALM_BREATH : BREATH) / 2;
    // A slow fade is shown where motion is reduced, too.
    const reduceMotion = reduceMotionFor(false);
    const out = withTiming(0.55, { duration, easing: Easing.inOut(Easing.sin), reduceMotion });
    opacity.set(withRepeat(out, -1, true, undefined, reduceMotion));
    return () => {
      cancelAnimation(opacity);
      opacity.set(1);
    };
  }, [active, reduced, opacity]);
  return useAnimatedStyle(() => ({ opacity: opacity.get() }));
};
