import { Gesture } from 'react-native-gesture-handler';
import { flipX } from '../text';

const STRIP = 28;
const START = 12;
const ABANDON = 16;

/** A swipe that starts at the leading edge and goes toward the trailing one. */
export const edgePan = () =>
  Gesture.Pan()
    .hitSlop(flipX > 0 ? { left: 0, width: STRIP } : { right: 0, width: STRIP })
    .activeOffsetX(START * flipX)
    .failOffsetY([-ABANDON, ABANDON]);
