import { Dimensions } from 'react-native';
import { waitForRotation } from './waitForRotation';

export type OrientationTarget = 'portrait' | 'fullscreen';

interface Size {
  width: number;
  height: number;
}

/** With so many points on its shorter side, a display no longer turns for an app. */
const LARGE_DISPLAY = 600;

/** The part of the display that a window fills at least, unless it shares the display with others. */
const WHOLE = 0.8;

/** Whether the screen turns when the app asks: it doesn't on a large display, nor for one of several windows. */
export function canTurnScreen(window: Size, display: Size = Dimensions.get('screen')): boolean {
  const isWhole = window.width * window.height > WHOLE * display.width * display.height;
  return isWhole && Math.min(display.width, display.height) < LARGE_DISPLAY;
}

const ATTEMPTS = 80;
const PAUSE_MS = 50;

/** Locks the screen for a target and resolves once the phone shows it. */
export async function lockScreenOrientation(target: OrientationTarget): Promise<void> {
  const module = await import('expo-screen-orientation').catch(() => null);
  if (!module) throw new Error('Screen orientation is unavailable in this build.');
  const landscape = target === 'fullscreen';
  const lock = landscape ? module.OrientationLock.LANDSCAPE_RIGHT : module.OrientationLock.PORTRAIT_UP;
  const orientation = landscape ? module.Orientation.LANDSCAPE_RIGHT : module.Orientation.PORTRAIT_UP;

  let changes = 0;
  let seen = 0;
  let wake: (() => void) | undefined;
  const read = async () => {
    seen = changes;
    const [currentOrientation, currentLock] = await Promise.all([
      module.getOrientationAsync(),
      module.getOrientationLockAsync(),
    ]);
    const { width, height } = Dimensions.get('window');
    return { orientation: currentOrientation, lock: currentLock, width, height };
  };
  const noPause = async () => undefined;
  const isTurned = await waitForRotation(orientation, lock, landscape, read, noPause, 1).then(
    () => true,
    () => false,
  );
  if (isTurned) return;

  const changed = () => {
    changes++;
    wake?.();
  };
  const pause = () =>
    new Promise<void>((resolve) => {
      if (changes !== seen) return resolve();
      const timer = setTimeout(resolve, PAUSE_MS);
      wake = () => {
        clearTimeout(timer);
        resolve();
      };
    });
  const listeners = [
    Dimensions.addEventListener('change', changed),
    module.addOrientationChangeListener(changed),
  ];
  try {
    await module.lockAsync(lock);
    await waitForRotation(orientation, lock, landscape, read, pause, ATTEMPTS);
  } finally {
    wake?.();
    for (const listener of listeners) listener.remove();
  }
}
