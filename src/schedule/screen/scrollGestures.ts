import { Gesture, type NativeGesture } from 'react-native-gesture-handler';
import { type DateKey, dayDifference } from '@/core';

/** The scrolling of each day's list, which the pager has to know. */
export const createScrollGestures = () => {
  const gestures = new Map<DateKey, NativeGesture>();
  return {
    of(date: DateKey): NativeGesture {
      const known = gestures.get(date);
      if (known) return known;
      const gesture = Gesture.Native();
      gestures.set(date, gesture);
      return gesture;
    },
    /** Forgets the days that lie beyond the neighbours of the selected one. */
    keepAround(selection: DateKey): void {
      for (const date of gestures.keys()) {
        if (Math.abs(dayDifference(selection, date)) > 1) gestures.delete(date);
      }
    },
  };
};

export type ScrollGestures = ReturnType<typeof createScrollGestures>;
