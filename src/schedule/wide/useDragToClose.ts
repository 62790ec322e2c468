import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { type SharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { flipX, motion } from '@/ui';
import { useStableCallback } from '../useStableCallback';
import { closesOnRelease } from './panelDrag';

/** Left to the pages, which go back from there. */
const EDGE = 28;
const START = 16;
const ABANDON = 12;

/** Drags the panel towards the edge at which it stands. */
export function useDragToClose(drag: SharedValue<number>, enabled: boolean, onDismiss: () => void) {
  const dismiss = useStableCallback(onDismiss);
  return useMemo(
    () =>
      Gesture.Pan()
        .enabled(enabled)
        .hitSlop(flipX > 0 ? { left: -EDGE } : { right: -EDGE })
        .activeOffsetX(START * flipX)
        .failOffsetY([-ABANDON, ABANDON])
        .onUpdate(({ translationX }) => {
          'worklet';
          drag.set(Math.max(0, translationX * flipX));
        })
        .onEnd(({ translationX, velocityX }, success) => {
          'worklet';
          if (success && closesOnRelease(translationX * flipX, velocityX * flipX)) scheduleOnRN(dismiss);
          drag.set(withSpring(0, motion.release));
        }),
    [drag, enabled, dismiss],
  );
}
