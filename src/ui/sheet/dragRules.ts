import { DISMISS_SHARE } from './sheetMeasures';

/** How many seconds a released finger's speed carries on. */
const PROJECTION = 0.2;

const PULL_UP_FACTOR = 0.12;
export const PULL_UP_LIMIT = 24;

const BACK_SHARE = 0.35;

const STEP_BACK_DISTANCE = 70;
const STEP_BACK_SPEED = 600;

/** Where a released surface would come to rest; a speed back toward its place counts as none. */
const projected = (drag: number, velocity: number): number => {
  'worklet';
  return drag + Math.max(0, velocity) * PROJECTION;
};

/** How far a surface follows the finger: fully on its way out, and heavily the other way. */
export const dragFor = (distance: number): number => {
  'worklet';
  return distance >= 0 ? distance : distance * PULL_UP_FACTOR;
};

/** Whether a drag has gone far enough for the sheet to leave. */
export const isPastThreshold = (distance: number, travel: number): boolean => {
  'worklet';
  return distance > travel * DISMISS_SHARE;
};

/** Whether a released sheet leaves. */
export const leavesOnRelease = (drag: number, velocity: number, travel: number): boolean => {
  'worklet';
  return isPastThreshold(projected(drag, velocity), travel);
};

/** Whether a released page of a card goes back. */
export const goesBackOnRelease = (drag: number, velocity: number, windowWidth: number): boolean => {
  'worklet';
  return projected(drag, velocity) > windowWidth * BACK_SHARE;
};

/** Whether a swipe from the edge takes a sheet of several steps one step back. */
export const stepsBack = (distance: number, velocity: number): boolean => {
  'worklet';
  return distance > STEP_BACK_DISTANCE || velocity > STEP_BACK_SPEED;
};
