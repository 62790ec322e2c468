import type { OrientationTarget } from '@/platform/screenOrientation';

/** The route of the full-screen week, the only one that is shown in landscape. */
export const WEEK_PATH = '/week';

export const routeTarget = (path: string): OrientationTarget =>
  path === WEEK_PATH ? 'fullscreen' : 'portrait';

interface Size {
  width: number;
  height: number;
}

/** The window as it was when a turn began, and what it turns to. */
export interface FrozenFrame extends Size {
  target: OrientationTarget;
}

/**
 * Where the content stands. While the window has turned but the next screen isn't there yet, the one being left keeps
 * its size, in the middle of the turned window.
 */
export const contentFrame = (frozen: FrozenFrame | null, shown: OrientationTarget, window: Size) =>
  frozen && frozen.target !== shown
    ? {
        position: 'absolute' as const,
        width: frozen.width,
        height: frozen.height,
        left: (window.width - frozen.width) / 2,
        top: (window.height - frozen.height) / 2,
      }
    : { flex: 1 };
