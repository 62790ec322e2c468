import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { addDays, type DateKey } from '@/core';
import { AXIS_WIDTH, useCalendarNavigation } from '@/items';
import { feedback } from '@/platform/feedback';
import { usePreferences } from '@/preferences';
import { useWideLayout } from '@/ui';
import { useStableCallback } from '../useStableCallback';
import {
  heldWindowStart,
  nextDayCount,
  PANEL_WIDTH,
  panelDocks,
  stripDayCount,
  weekColumns,
  wideWindowStart,
} from './wideWindow';

const TAB_RAIL = 72;
const STRIP_DAYS = 7;

interface WideWindowInputs {
  selection: DateKey;
  listMode: boolean;
  fullscreen: boolean;
}

/** Whether the screen is laid out wide, and which days its timeline then shows. */
export function useWideWindow({ selection, listMode, fullscreen }: WideWindowInputs) {
  const { timeFormat, weekStart, wideDays, setPreferences } = usePreferences();
  const { width: windowWidth } = useWindowDimensions();
  const wide = useWideLayout() && !fullscreen;

  /** The width of the main column and a docked panel; null until they are laid out. */
  const [measuredWidth, setMeasuredWidth] = useState<number | null>(null);
  const width = measuredWidth ?? Math.max(0, windowWidth - TAB_RAIL);
  const inset = AXIS_WIDTH[timeFormat];
  const docked = wide && !listMode && panelDocks(width, inset);
  const room = docked ? width - PANEL_WIDTH : width;
  const columns = weekColumns(room, inset);
  const count = weekColumns(room, inset, wideDays);

  const stripDays = wide && !listMode && !docked ? stripDayCount(width) : STRIP_DAYS;
  // A strip of another length, or one that was away, may no longer reach the selected day.
  const { setStripFirst } = useCalendarNavigation();
  const shownStrip = docked ? null : stripDays;
  const seenStrip = useRef(shownStrip);
  useLayoutEffect(() => {
    if (seenStrip.current === shownStrip) return;
    seenStrip.current = shownStrip;
    setStripFirst(addDays(selection, -Math.floor(stripDays / 2)));
  }, [shownStrip, stripDays, selection, setStripFirst]);

  const [heldStart, setHeldStart] = useState<DateKey | null>(null);
  const start = heldWindowStart(heldStart, selection, count, weekStart);
  if (wide && start !== heldStart) setHeldStart(start);
  const days = useMemo(
    () => Array.from({ length: count }, (_, index) => addDays(start, index)),
    [start, count],
  );

  const shift = useStableCallback((by: number) => setHeldStart(addDays(start, by)));
  /** Lays the columns around a date, also when they show it already. */
  const show = useStableCallback((date: DateKey) => setHeldStart(wideWindowStart(date, count, weekStart)));
  const stepDayCount = useStableCallback((more: boolean) => {
    const next = nextDayCount(count, more, columns);
    if (next === undefined) {
      feedback.edge();
      return;
    }
    feedback.settle();
    setPreferences({ wideDays: next });
  });

  return {
    wide,
    docked,
    width,
    days,
    stripDays,
    setMeasuredWidth,
    shift,
    show,
    stepDayCount,
  };
}
