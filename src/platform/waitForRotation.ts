/** What the phone says of how it is turned; orientation and lock are its own values. */
export interface RotationState<Orientation, Lock> {
  orientation: Orientation;
  lock: Lock;
  width: number;
  height: number;
}

/** Resolves once the screen is turned as asked, with a window of that shape. */
export async function waitForRotation<Orientation, Lock>(
  orientation: Orientation,
  lock: Lock,
  landscape: boolean,
  read: () => Promise<RotationState<Orientation, Lock>>,
  pause: () => Promise<void>,
  attempts = 40,
): Promise<void> {
  for (let attempt = 1; attempt <= attempts; attempt++) {
    const state = await read();
    const fits =
      state.width > 0 &&
      state.height > 0 &&
      (landscape ? state.width > state.height : state.height > state.width);
    if (fits && state.orientation === orientation && state.lock === lock) return;
    if (attempt < attempts) await pause();
  }
  throw new Error('The screen did not finish rotating. Please try again.');
}
