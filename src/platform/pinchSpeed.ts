/** What turns the speed of a pinch into its growth within a second. */
export const PINCH_SPEED_UNIT = 1;
