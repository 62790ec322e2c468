import { useMemo } from 'react';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { scrimColor } from '@/theme';
import { flipX } from '@/ui';
import type { StripCalendar } from './useStripCalendar';

const START = 10;
const ABANDON = 12;
const TAP_REACH = 8;

/** Darkens what lies beside the open calendar card; a tap or a drag on it moves the card. */
export const CalendarScrim = ({ calendar }: { calendar: StripCalendar }) => {
  const { drag, close, layout, progress, open } = calendar;
  const landscape = layout?.vertical ?? false;
  const finger = useSharedValue(0);

  const gesture = useMemo(() => {
    const pull = landscape ? flipX : 1;
    const pan = Gesture.Pan().maxPointers(1);
    const directed = landscape
      ? pan.activeOffsetX([-START, START]).failOffsetY([-ABANDON, ABANDON])
      : pan.activeOffsetY([-START, START]).failOffsetX([-ABANDON, ABANDON]);
    const moving = directed
      .onBegin(({ absoluteX, absoluteY }) => {
        'worklet';
        finger.set(landscape ? absoluteX : absoluteY);
      })
      .onStart(() => {
        'worklet';
        drag.begin();
      })
      .onUpdate(({ absoluteX, absoluteY }) => {
        'worklet';
        drag.update(((landscape ? absoluteX : absoluteY) - finger.get()) * pull);
      })
      .onEnd(({ velocityX, velocityY }, success) => {
        'worklet';
        drag.end(success ? (landscape ? velocityX : velocityY) * pull : 0);
      });
    const tap = Gesture.Tap()
      .maxDistance(TAP_REACH)
      .onEnd((_event, success) => {
        'worklet';
        if (success) scheduleOnRN(close);
      });
    return Gesture.Exclusive(moving, tap);
  }, [landscape, drag, close, finger]);

  const shade = useAnimatedStyle(() => ({ opacity: Math.min(1, Math.max(0, progress.get())) }));
  return (
    <GestureDetector gesture={gesture} touchAction="none">
      <Animated.View
        aria-hidden
        pointerEvents={open ? 'auto' : 'none'}
        style={[
          { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0, backgroundColor: scrimColor },
          shade,
        ]}
      />
    </GestureDetector>
  );
};
