import { useLayoutEffect, useMemo, useState } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { cancelAnimation, useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { type DateKey, dayDifference } from '@/core';
import { feedback } from '@/platform/feedback';
import { flipX, motion, reduceMotionFor, useSystemReducedMotion } from '@/ui';
import { isIgnoredUntil, PRESS_BLOCK } from '../pressBlock';
import { useStableCallback } from '../useStableCallback';
import { inertialStripDays, resistStripDrag } from './stripArithmetic';

// Only plain values and functions reach the UI thread.
const { tick, edge } = feedback;
const { snap, settle } = motion;

/** The most days by which one drag moves the window; with the resistance it stays within the days drawn. */
const MAX_SHIFT = 21;
const RESISTANCE_CELLS = 7;
const START = 12;

interface StripPagerInputs {
  /** The window's first day. */
  first: DateKey;
  cellSize: number;
  vertical: boolean;
  /** Told by how many days the window was moved. */
  onBrowse: (days: number) => void;
}

/** Moves the date strip under the finger and lets it glide to a whole day. */
export function useDateStripPager({ first, cellSize, vertical, onBrowse }: StripPagerInputs) {
  const reduced = useSystemReducedMotion();
  const browse = useStableCallback(onBrowse);
  const [origin] = useState(first);
  // The track's offset and the translation at rest cancel out: once the new days are drawn nothing has moved.
  const trackOffset = dayDifference(origin, first) * cellSize;
  const resting = 0 - trackOffset;
  const axis = vertical ? 1 : flipX;

  const translation = useSharedValue(resting);
  const start = useSharedValue(0);
  const fingerStart = useSharedValue(0);
  const dragging = useSharedValue(false);
  const settling = useSharedValue(false);
  const ignorePressUntil = useSharedValue(0);
  const tickDay = useSharedValue(0);
  const atEdge = useSharedValue(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a turned strip is put at rest too
  useLayoutEffect(() => {
    cancelAnimation(translation);
    translation.set(resting);
    dragging.set(false);
    settling.set(false);
  }, [first, cellSize, vertical, resting, translation, dragging, settling]);
  useLayoutEffect(() => () => cancelAnimation(translation), [translation]);

  const gesture = useMemo(() => {
    const pan = Gesture.Pan().maxPointers(1);
    const directed = vertical
      ? pan.activeOffsetY([-START, START]).failOffsetX([-START, START])
      : pan.activeOffsetX([-START, START]).failOffsetY([-START, START]);
    const reduceMotion = reduceMotionFor(reduced);
    const limit = MAX_SHIFT * cellSize;
    return directed
      .onBegin(({ absoluteX, absoluteY }) => {
        'worklet';
        fingerStart.set(vertical ? absoluteY : absoluteX);
      })
      .onStart(() => {
        'worklet';
        cancelAnimation(translation);
        start.set(translation.get());
        dragging.set(true);
        settling.set(false);
        tickDay.set(Math.round((translation.get() - resting) / cellSize));
        atEdge.set(false);
      })
      .onUpdate(({ absoluteX, absoluteY }) => {
        'worklet';
        const distance = ((vertical ? absoluteY : absoluteX) - fingerStart.get()) * axis;
        const raw = start.get() + distance - resting;
        const shown = resistStripDrag(raw, limit, RESISTANCE_CELLS * cellSize);
        translation.set(resting + shown);
        const day = Math.round(shown / cellSize);
        if (day !== tickDay.get()) {
          tickDay.set(day);
          scheduleOnRN(tick);
        }
        const beyond = Math.abs(raw) > limit;
        if (beyond && !atEdge.get()) scheduleOnRN(edge);
        atEdge.set(beyond);
      })
      .onEnd(({ velocityX, velocityY }, success) => {
        'worklet';
        // A cancelled drag springs back below.
        if (!success) return;
        const velocity = (vertical ? velocityY : velocityX) * axis;
        const days = inertialStripDays(translation.get() - resting, velocity, cellSize, MAX_SHIFT, reduced);
        settling.set(true);
        translation.set(
          withSpring(resting - days * cellSize, { ...snap, velocity, reduceMotion }, (finished) => {
            'worklet';
            if (!finished) return;
            settling.set(false);
            if (days !== 0) scheduleOnRN(browse, days);
          }),
        );
      })
      .onFinalize((_event, success) => {
        'worklet';
        if (!dragging.get()) return;
        ignorePressUntil.set(Date.now() + PRESS_BLOCK);
        dragging.set(false);
        if (success) return;
        translation.set(withSpring(resting, { ...settle, reduceMotion }));
        settling.set(false);
      });
  }, [
    axis,
    browse,
    cellSize,
    reduced,
    resting,
    vertical,
    atEdge,
    dragging,
    fingerStart,
    ignorePressUntil,
    settling,
    start,
    tickDay,
    translation,
  ]);

  const moved = useAnimatedStyle(() => ({
    transform: [vertical ? { translateY: translation.get() } : { translateX: translation.get() * flipX }],
  }));

  /** Ends a glide at once on the nearest whole day. */
  const stop = useStableCallback(() => {
    if (!settling.get()) return;
    cancelAnimation(translation);
    const days = inertialStripDays(translation.get() - resting, 0, cellSize, MAX_SHIFT, true);
    translation.set(resting - days * cellSize);
    settling.set(false);
    if (days !== 0) browse(days);
  });

  const isPressBlocked = useStableCallback(() => dragging.get() || isIgnoredUntil(ignorePressUntil.get()));

  return {
    gesture,
    stop,
    style: [vertical ? { top: trackOffset } : { start: trackOffset }, moved],
    isPressBlocked,
  };
}
