import { useEffect, useEffectEvent, useState } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { motion, reduceMotionFor } from './motion';
import { useSystemReducedMotion } from './useSystemReducedMotion';

/** Brings a page in and out: `progress` runs between 0 (away) and 1. One that `startsThere` has no way in at first. */
export const usePageProgress = (visible: boolean, onLeft?: () => void, startsThere = false) => {
  const reduced = useSystemReducedMotion();
  const progress = useSharedValue(visible && startsThere ? 1 : 0);
  const [arrived, setArrived] = useState(visible && startsThere);

  const ended = useEffectEvent((wasVisible: boolean) => {
    setArrived(wasVisible);
    if (!wasVisible && !visible) onLeft?.();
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
