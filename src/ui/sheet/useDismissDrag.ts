import { Gesture } from 'react-native-gesture-handler';
import { cancelAnimation, type SharedValue, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { feedback } from '@/platform/feedback';
import { flipX } from '../text';
import { dragFor, isPastThreshold, leavesOnRelease } from './dragRules';
import { edgePan } from './edgePan';
import { releaseSpring, settleSpring } from './springs';
import { useAskToLeave } from './useAskToLeave';

// Only plain values and functions reach the UI thread.
const { threshold } = feedback;

const START = 10;
const ABANDON = 20;

interface DismissDrag {
  drag: SharedValue<number>;
  travel: SharedValue<number>;
  /** To the side from the edge, or down. */
  sideways: boolean;
  enabled: boolean;
  open: boolean;
  onDismiss: () => void;
}

/** The gesture that drags a sheet away, or lets it spring back. */
export const useDismissDrag = ({ drag, travel, sideways, enabled, open, onDismiss }: DismissDrag) => {
  const dragStart = useSharedValue(0);
  const crossed = useSharedValue(false);

  const dismiss = useAskToLeave(open, onDismiss, () => drag.set(withSpring(0, settleSpring)));

  const recogniser = sideways
    ? edgePan()
    : Gesture.Pan().activeOffsetY([-START, START]).failOffsetX([-ABANDON, ABANDON]);
  return recogniser
    .enabled(enabled)
    .onStart(() => {
      'worklet';
      cancelAnimation(drag);
      dragStart.set(drag.get());
      crossed.set(false);
    })
    .onUpdate(({ translationX, translationY }) => {
      'worklet';
      const next = dragStart.get() + (sideways ? translationX * flipX : translationY);
      drag.set(dragFor(next));
      const crossing = isPastThreshold(next, travel.get());
      if (crossing && !crossed.get()) scheduleOnRN(threshold);
      crossed.set(crossing);
    })
    .onEnd(({ velocityX, velocityY }) => {
      'worklet';
      const velocity = sideways ? velocityX * flipX : velocityY;
      const release = { ...releaseSpring, velocity };
      if (leavesOnRelease(drag.get(), velocity, travel.get())) {
        drag.set(
          withSpring(travel.get(), { ...release, dampingRatio: 1, overshootClamping: true }, (finished) => {
            if (finished) scheduleOnRN(dismiss);
          }),
        );
      } else {
        drag.set(withSpring(0, release));
      }
    })
    .onFinalize((_event, success) => {
      'worklet';
      if (!success) drag.set(withSpring(0, settleSpring));
    });
};
