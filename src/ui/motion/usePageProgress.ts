import { useEffect, useEffectEvent } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { motion, reduceMotionFor } from './motion';
import { useArrival } from './useArrival';
import { useSystemReducedMotion } from './useSystemReducedMotion';

/** Brings a page in and out: `progress` runs between 0 (away) and 1. One that `startsThere` has no way in at first. */
export const usePageProgress = (visible: boolean, onLeft?: () => void, startsThere = false) => {
  const reduced = useSystemReducedMotion();
  const progress = useSharedValue(visible && startsThere ? 1 : 0);
  const { arrived, left } = useArrival(visible, visible && startsThere);

  const ended = useEffectEvent((wasVisible: boolean) => {
    if (wasVisible || visible) return;
    left();
    onLeft?.();
  });
  useEffect(() => {
    const timing = reduced ? motion.fade : visible ? motion.enter : motion.exit;
    progress.set(
      withTiming(visible ? 1 : 0, { ...timing, reduceMotion: reduceMotionFor(false) }, (finished) => {
        if (finished) scheduleOnRN(ended, visible);
      }),
    );
  }, [visible, reduced, progress]);

  return { progress, reduced, arrived };
};
