import { addDays, type DateKey, dayDifference, type WeekStart, weekDates } from '@/core';

/** How many days the wide timeline can show. */
export type DayCount = 3 | 5 | 7;

export const dayCounts: readonly DayCount[] = [3, 5, 7];

export const PANEL_WIDTH = 380;

const SEVEN_COLUMNS = 672;
const FIVE_COLUMNS = 480;
const STRIP_DAY_WIDTH = 54;

/** The day columns that fit beside the hour axis. */
export function weekColumns(width: number, inset: number, max: DayCount = 7): DayCount {
  const room = width - inset;
  const columns = room >= SEVEN_COLUMNS ? 7 : room >= FIVE_COLUMNS ? 5 : 3;
  return columns < max ? columns : max;
}

/** Whether a whole week still fits beside the side panel, which then stays. */
export const panelDocks = (width: number, inset: number): boolean =>
  width - PANEL_WIDTH - inset >= SEVEN_COLUMNS;

/** The first day of the columns in which a date is shown: its week, or fewer days around it. */
export const wideWindowStart = (date: DateKey, count: DayCount, weekStart: WeekStart): DateKey =>
  (count === 7 && weekDates(date, weekStart)[0]) || addDays(date, -Math.floor(count / 2));

/** The columns stay while the selected day is among them. */
export function heldWindowStart(
  held: DateKey | null,
  selection: DateKey,
  count: DayCount,
  weekStart: WeekStart,
): DateKey {
  const position = held === null ? -1 : dayDifference(held, selection);
  return held !== null && position >= 0 && position < count
    ? held
    : wideWindowStart(selection, count, weekStart);
}

/** The days of the strip above the timeline: an odd number, so that one is in the middle. */
export function stripDayCount(width: number): number {
  const fitting = Math.floor(width / STRIP_DAY_WIDTH);
  return Math.max(7, fitting % 2 === 1 ? fitting : fitting - 1);
}

/** The next larger or smaller day count; nothing where there is none, or it doesn't fit. */
export function nextDayCount(count: DayCount, more: boolean, columns: DayCount): DayCount | undefined {
  const next = dayCounts[dayCounts.indexOf(count) + (more ? 1 : -1)];
  return next !== undefined && next <= columns ? next : undefined;
}

/** What a pinch has asked for since its last step: more days (1), fewer (-1), or nothing yet. */
export const pinchStep = (ratio: number): -1 | 0 | 1 => {
  'worklet';
  if (ratio > 1.25) return -1;
  return ratio < 0.8 ? 1 : 0;
};
