import { useMemo, useState } from 'react';
import { useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { DateKey } from '@/core';
import { feedback } from '@/platform/feedback';
import { motion, reduceMotionFor } from '@/ui';
import { useStableCallback } from '../useStableCallback';
import { pinchedPages, zoomOnRelease } from './calendarMotion';
import { monthOf, pickerItems, type StripCalendarView, yearOf, zoomIn, zoomOut } from './calendarView';

// Only plain values and functions reach the UI thread.
const { snap } = motion;

/** The scales from which a new level grows or shrinks into place. */
const AFTER_OUT = 1.12;
const AFTER_IN = 0.88;

/** Steps of a pinch that run on the UI thread; the index is the picker cell under the fingers, or -1. */
export interface PinchSteps {
  update(scale: number, focusIndex: number): void;
  end(scale: number, velocity: number, focusIndex: number): void;
}

interface CalendarZoomInputs {
  view: StripCalendarView;
  selected: DateKey;
  reduced: boolean;
  restPages: () => void;
  onView: (view: StripCalendarView) => void;
}

/** The view that a pinch leads to; with the fingers beside every cell, the one of the selected day. */
export function pinchTarget(
  view: StripCalendarView,
  direction: number,
  focusIndex: number,
  selected: DateKey,
): StripCalendarView | null {
  if (direction < 0) return view.level === 'year' ? null : zoomOut(view);
  if (direction === 0 || view.level === 'day') return null;
  const own = view.level === 'month' ? monthOf(selected) : yearOf(selected);
  return zoomIn(view, pickerItems(view)[focusIndex] ?? own);
}

/** Moves between the calendar's three levels, by buttons and by pinching. */
export function useCalendarZoom({ view, selected, reduced, restPages, onView }: CalendarZoomInputs) {
  const { level } = view;
  const gridOpacity = useSharedValue(1);
  const gridScale = useSharedValue(1);
  const pinchScale = useSharedValue(1);
  const previewDirection = useSharedValue(0);
  const previewIndex = useSharedValue(-1);
  const [previewView, setPreviewView] = useState<StripCalendarView | null>(null);
  const reduceMotion = reduceMotionFor(reduced);

  const showView = useStableCallback((next: StripCalendarView, fromScale: number) => {
    restPages();
    pinchScale.set(1);
    previewDirection.set(0);
    setPreviewView(null);
    onView(next);
    gridOpacity.set(0);
    gridOpacity.set(withTiming(1, { ...motion.fade, reduceMotion }));
    gridScale.set(reduced ? 1 : fromScale);
    gridScale.set(withSpring(1, { ...motion.settle, reduceMotion }));
  });

  const zoomOutOnce = useStableCallback(() => {
    if (level === 'year') return;
    feedback.tick();
    showView(zoomOut(view), AFTER_OUT);
  });
  const pick = useStableCallback((anchor: string) => {
    feedback.tick();
    showView(zoomIn(view, anchor), AFTER_IN);
  });
  const fadeTo = useStableCallback((month: DateKey) => {
    if (level !== 'day' || view.anchor !== month) showView({ level: 'day', anchor: month }, 1);
  });

  const showPreview = useStableCallback((direction: number, focusIndex: number) =>
    setPreviewView(pinchTarget(view, direction, focusIndex, selected)),
  );
  const commitPinch = useStableCallback((direction: number, focusIndex: number) => {
    const next = pinchTarget(view, direction, focusIndex, selected);
    if (!next) {
      // The level has changed since the fingers came down.
      pinchScale.set(withSpring(1, { ...snap, reduceMotion }));
      return;
    }
    feedback.settle();
    showView(next, direction < 0 ? AFTER_OUT : AFTER_IN);
  });

  const pinch = useMemo<PinchSteps>(
    () => ({
      update(scale: number, focusIndex: number) {
        'worklet';
        const pinched = pinchedPages(scale, level);
        pinchScale.set(pinched.scale);
        const { direction } = pinched;
        const isNew = direction !== previewDirection.get();
        if (!isNew && (direction <= 0 || focusIndex === previewIndex.get())) return;
        previewDirection.set(direction);
        previewIndex.set(focusIndex);
        scheduleOnRN(showPreview, direction, focusIndex);
      },
      end(scale: number, velocity: number, focusIndex: number) {
        'worklet';
        const zoom = zoomOnRelease(scale, velocity, level);
        if (zoom !== 0) {
          scheduleOnRN(commitPinch, zoom, focusIndex);
          return;
        }
        if (previewDirection.get() !== 0) {
          previewDirection.set(0);
          scheduleOnRN(showPreview, 0, -1);
        }
        pinchScale.set(withSpring(1, { ...snap, velocity, reduceMotion }));
      },
    }),
    [level, reduceMotion, pinchScale, previewDirection, previewIndex, showPreview, commitPinch],
  );

  const resetZoom = useStableCallback(() => {
    restPages();
    pinchScale.set(1);
    previewDirection.set(0);
    setPreviewView(null);
    gridScale.set(1);
    gridOpacity.set(1);
  });

  return {
    gridOpacity,
    gridScale,
    pinchScale,
    titleView: previewView ?? view,
    showView,
    zoomOutOnce,
    pick,
    fadeTo,
    pinch,
    resetZoom,
  };
}
