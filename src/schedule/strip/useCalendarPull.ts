import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { flipX } from '@/ui';
import type { DragSteps } from '../calendar/useCardDrag';

const START = 10;
const ABANDON = 12;

interface CalendarPullInputs {
  drag: DragSteps;
  /** The card comes out sideways. */
  vertical: boolean;
  onStart: () => void;
}

/** The drag across the strip that pulls the calendar out of it. */
export function useCalendarPull({ drag, vertical, onStart }: CalendarPullInputs) {
  const fingerStart = useSharedValue(0);
  return useMemo(() => {
    const pull = vertical ? flipX : 1;
    const pan = Gesture.Pan().maxPointers(1);
    const directed = vertical
      ? pan.activeOffsetX(START * flipX).failOffsetY([-ABANDON, ABANDON])
      : pan.activeOffsetY(START).failOffsetX([-ABANDON, ABANDON]);
    return directed
      .onBegin(({ absoluteX, absoluteY }) => {
        'worklet';
        fingerStart.set(vertical ? absoluteX : absoluteY);
      })
      .onStart(() => {
        'worklet';
        scheduleOnRN(onStart);
        drag.begin();
      })
      .onUpdate(({ absoluteX, absoluteY }) => {
        'worklet';
        drag.update(((vertical ? absoluteX : absoluteY) - fingerStart.get()) * pull);
      })
      .onEnd(({ velocityX, velocityY }, success) => {
        'worklet';
        // A cancelled touch lets the card go as well: it must not hang half open.
        drag.end(success ? (vertical ? velocityX : velocityY) * pull : 0);
      });
  }, [drag, vertical, onStart, fingerStart]);
}
