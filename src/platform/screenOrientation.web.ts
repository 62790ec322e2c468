export type OrientationTarget = 'portrait' | 'fullscreen';

/** A browser's window can't be turned: it counts as turned. */
export const lockScreenOrientation = async (_target: OrientationTarget): Promise<void> => undefined;
