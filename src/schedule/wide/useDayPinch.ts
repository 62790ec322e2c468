import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { pinchStep } from './wideWindow';

/** Fingers that move together ask for more days, apart for fewer; a long pinch steps several times. */
export function useDayPinch(onStep: (more: boolean) => void) {
  const base = useSharedValue(1);
  return useMemo(
    () =>
      Gesture.Pinch()
        .onStart(() => {
          'worklet';
          base.set(1);
        })
        .onUpdate(({ scale }) => {
          'worklet';
          const step = pinchStep(scale / base.get());
          if (step === 0) return;
          base.set(scale);
          scheduleOnRN(onStep, step > 0);
        }),
    [base, onStep],
  );
}
