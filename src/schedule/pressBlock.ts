/** For so many milliseconds after a drag presses are ignored: the lifting finger means no press. */
export const PRESS_BLOCK = 250;
