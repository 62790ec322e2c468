export type OrientationTarget = 'portrait' | 'fullscreen';

export const canTurnScreen = (_window: { width: number; height: number }): boolean => true;

/** A browser's window can't be turned: it counts as turned. */
export const lockScreenOrientation = async (_target: OrientationTarget): Promise<void> => undefined;
