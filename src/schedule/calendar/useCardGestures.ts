import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { PINCH_SPEED_UNIT } from '@/platform/pinchSpeed';
import { flipX } from '@/ui';
import type { StripCalendarLayout } from './stripCalendarLayout';
import { pickerCellAt } from './travellingCircle';
import type { StripCalendar } from './useStripCalendar';

const START = 10;
/** At the far edge of a card that slides sideways, a drag moves the card in place of its pages. */
const EDGE_ZONE = 32;

const [UNDECIDED, PAGES, CARD, IGNORED] = [0, 1, 2, -1];

/** One finger turns the pages or moves the card, by the way it goes; two zoom. */
export function useCardGestures(calendar: StripCalendar, layout: StripCalendarLayout) {
  const { drag, pager, pinch } = calendar;
  const axis = useSharedValue(UNDECIDED);
  const fingerX = useSharedValue(0);
  const fingerY = useSharedValue(0);
  const pinchedCell = useSharedValue(-1);

  return useMemo(() => {
    const { vertical, width } = layout;
    const fromStart = (x: number): number => {
      'worklet';
      return flipX > 0 ? x : width - x;
    };
    const pan = Gesture.Pan()
      .maxPointers(1)
      .minDistance(START)
      .onBegin(({ absoluteX, absoluteY, x }) => {
        'worklet';
        fingerX.set(absoluteX);
        fingerY.set(absoluteY);
        axis.set(vertical && fromStart(x) > width - EDGE_ZONE ? CARD : UNDECIDED);
      })
      .onStart(({ absoluteX, absoluteY }) => {
        'worklet';
        const isSideways = Math.abs(absoluteX - fingerX.get()) >= Math.abs(absoluteY - fingerY.get());
        if (isSideways && axis.get() !== CARD) {
          axis.set(PAGES);
          pager.begin();
        } else if (isSideways || !vertical) {
          axis.set(CARD);
          drag.begin();
        } else {
          axis.set(IGNORED);
        }
      })
      .onUpdate(({ absoluteX, absoluteY }) => {
        'worklet';
        const sideways = (absoluteX - fingerX.get()) * flipX;
        if (axis.get() === PAGES) pager.update(sideways);
        if (axis.get() === CARD) drag.update(vertical ? sideways : absoluteY - fingerY.get());
      })
      .onEnd(({ velocityX, velocityY }, success) => {
        'worklet';
        // A cancelled touch is let go without any speed: nothing may hang half way.
        const sideways = success ? velocityX * flipX : 0;
        if (axis.get() === PAGES) pager.end(sideways);
        if (axis.get() === CARD) drag.end(vertical ? sideways : success ? velocityY : 0);
      });
    const zoom = Gesture.Pinch()
      .onTouchesMove(({ allTouches: [first, second] }) => {
        'worklet';
        // The fingers leave one after the other: the last one alone says nothing about their middle.
        if (!first || !second) return;
        const [x, y] = [(first.x + second.x) / 2, (first.y + second.y) / 2];
        pinchedCell.set(pickerCellAt(layout, fromStart(x), y));
      })
      .onUpdate(({ scale }) => {
        'worklet';
        pinch.update(scale, pinchedCell.get());
      })
      .onEnd(({ scale, velocity }, success) => {
        'worklet';
        pinch.end(success ? scale : 1, success ? velocity * PINCH_SPEED_UNIT : 0, pinchedCell.get());
      });
    return Gesture.Simultaneous(pan, zoom);
  }, [layout, drag, pager, pinch, axis, fingerX, fingerY, pinchedCell]);
}
