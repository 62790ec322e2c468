import { useLayoutEffect, useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { DayPhotoFrame } from '@/core';
import { photoGeometry } from '@/dayArt';
import { movedPhoto } from './cropPan';

/** Moves a photo under the finger in a box; the owner learns where it was left. */
export function useCropPan(
  frame: DayPhotoFrame,
  box: { width: number; height: number },
  enabled: boolean,
  onChange: (fields: Partial<DayPhotoFrame>) => void,
) {
  const shown = useSharedValue(frame);
  const start = useSharedValue({ x: 0, y: 0 });
  const { width, height } = box;

  useLayoutEffect(() => {
    // A frame that is not measured yet has no proportions.
    shown.set({ ...frame, width: Math.max(1, frame.width), height: Math.max(1, frame.height) });
  }, [frame, shown]);

  const gesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(enabled)
        // Before the sheet around it takes the drag for scrolling.
        .minDistance(2)
        .onStart(() => {
          'worklet';
          start.set({ x: shown.get().x, y: shown.get().y });
        })
        .onUpdate(({ translationX, translationY }) => {
          'worklet';
          const by = { x: translationX, y: translationY };
          shown.set({ ...shown.get(), ...movedPhoto({ width, height }, shown.get(), start.get(), by) });
        })
        .onEnd(() => {
          'worklet';
          const { x, y, scale } = shown.get();
          scheduleOnRN(onChange, { x, y, scale });
        }),
    [enabled, width, height, onChange, shown, start],
  );

  const style = useAnimatedStyle(() => {
    const place = photoGeometry(width, height, shown.get());
    return {
      width: place.width,
      height: place.height,
      transform: [{ translateX: place.left }, { translateY: place.top }],
    };
  });
  return { gesture, style };
}
