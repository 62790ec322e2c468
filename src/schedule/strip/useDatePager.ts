import { useLayoutEffect, useMemo, useState } from 'react';
import { Gesture, type NativeGesture } from 'react-native-gesture-handler';
import { cancelAnimation, useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { type DateKey, dayDifference } from '@/core';
import { flipX, motion, reduceMotionFor, useSystemReducedMotion } from '@/ui';
import { isIgnoredUntil, PRESS_BLOCK } from '../pressBlock';
import { useStableCallback } from '../useStableCallback';
import { swipeDays } from './stripArithmetic';

// Only plain values and functions reach the UI thread.
const { snap, settle } = motion;

const START = 12;

interface DatePagerInputs {
  /** The date that the track is centred on. */
  anchor: DateKey;
  /** The width of one day. */
  unitSize: number;
  /** The most days that one swipe moves. */
  maxUnits: number;
  /** Told by how many days a swipe moved; the owner then moves the anchor. */
  onShift: (units: number) => void;
  /** The vertical scrolling inside the pages, which goes on beside the pager. */
  nativeScroll?: NativeGesture;
  /** A band at the start side in which touches never page. */
  startInset?: number;
}

/** The sideways swipe through days: the track follows the finger and settles on a whole day. */
export function useDatePager({
  anchor,
  unitSize,
  maxUnits,
  onShift,
  nativeScroll,
  startInset = 0,
}: DatePagerInputs) {
  const reduced = useSystemReducedMotion();
  const shiftOwner = useStableCallback((units: number, from: DateKey) => {
    // Another day may have been chosen since the swipe settled.
    if (from === anchor) onShift(units);
  });
  const [origin] = useState(anchor);
  // The track's offset and the translation at rest cancel out: once the new pages are drawn nothing has moved.
  const trackOffset = dayDifference(origin, anchor) * unitSize;
  const rest = 0 - trackOffset;

  const translation = useSharedValue(rest);
  const resting = useSharedValue(rest);
  const dragStart = useSharedValue(0);
  const dragging = useSharedValue(false);
  const settling = useSharedValue(false);
  const ignorePressUntil = useSharedValue(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: every new anchor ends the settling that led to it
  useLayoutEffect(() => {
    resting.set(rest);
    settling.set(false);
    if (dragging.get()) return;
    cancelAnimation(translation);
    translation.set(rest);
  }, [anchor, unitSize, rest, resting, settling, dragging, translation]);

  const gesture = useMemo(() => {
    const reduceMotion = reduceMotionFor(reduced);
    const pan = Gesture.Pan()
      .maxPointers(1)
      .activeOffsetX([-START, START])
      .failOffsetY([-START, START])
      .hitSlop(flipX > 0 ? { left: 0 - startInset } : { right: 0 - startInset })
      .onStart(() => {
        'worklet';
        cancelAnimation(translation);
        dragStart.set(translation.get());
        dragging.set(true);
        settling.set(false);
      })
      .onUpdate(({ translationX }) => {
        'worklet';
        const room = maxUnits * unitSize;
        const next = dragStart.get() + translationX * flipX - resting.get();
        translation.set(resting.get() + Math.max(-room, Math.min(room, next)));
      })
      .onEnd(({ translationX, velocityX }, success) => {
        'worklet';
        // A cancelled drag springs back below.
        if (!success) return;
        const velocity = velocityX * flipX;
        const offset = translation.get() - resting.get();
        const units = swipeDays(offset, velocity, unitSize, maxUnits, translationX * flipX);
        settling.set(true);
        translation.set(
          withSpring(resting.get() - units * unitSize, { ...snap, velocity, reduceMotion }, (finished) => {
            'worklet';
            if (!finished) return;
            // With days to move it goes on settling until the owner has moved its anchor.
            if (units === 0) settling.set(false);
            else scheduleOnRN(shiftOwner, units, anchor);
          }),
        );
      })
      .onFinalize(({ translationX, translationY }, success) => {
        'worklet';
        if (dragging.get() || Math.abs(translationX) > START || Math.abs(translationY) > START) {
          ignorePressUntil.set(Date.now() + PRESS_BLOCK);
        }
        dragging.set(false);
        if (!success && !settling.get()) {
          translation.set(withSpring(resting.get(), { ...settle, reduceMotion }));
        }
      });
    return nativeScroll ? pan.simultaneousWithExternalGesture(nativeScroll) : pan;
  }, [
    anchor,
    maxUnits,
    nativeScroll,
    reduced,
    shiftOwner,
    startInset,
    unitSize,
    dragStart,
    dragging,
    ignorePressUntil,
    resting,
    settling,
    translation,
  ]);

  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: translation.get() * flipX }] }));

  /** Puts the track at rest at once; a settling swipe then moves nothing any more. */
  const cancel = useStableCallback(() => {
    cancelAnimation(translation);
    resting.set(rest);
    translation.set(rest);
    dragging.set(false);
    settling.set(false);
  });

  /** Ends a drag whose view is taken from under the finger; a swipe that already settles still counts. */
  const letGo = useStableCallback(() => {
    if (dragging.get()) cancel();
  });

  const isPressBlocked = useStableCallback(
    () => dragging.get() || settling.get() || isIgnoredUntil(ignorePressUntil.get()),
  );

  return { gesture, style: [{ start: trackOffset }, moved], cancel, letGo, isPressBlocked };
}

export type DatePager = ReturnType<typeof useDatePager>;
