import { PANEL_WIDTH } from './wideWindow';

export const DISMISS_SHARE = 0.4;

/** How many seconds a released finger's speed carries on. */
const PROJECTION = 0.15;

/** Whether the panel closes when it is released. */
export const closesOnRelease = (distance: number, velocity: number): boolean => {
  'worklet';
  return distance + velocity * PROJECTION > PANEL_WIDTH * DISMISS_SHARE;
};

/** The scrim over what lies beside the panel, which clears as the panel is dragged away. */
export const scrimOpacity = (progress: number, drag: number): number => {
  'worklet';
  return Math.min(progress, 1 - Math.min(1, drag / PANEL_WIDTH));
};
