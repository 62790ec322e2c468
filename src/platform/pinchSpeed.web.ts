/** The browser's gestures tell the growth within a millisecond. */
export const PINCH_SPEED_UNIT = 1000;
