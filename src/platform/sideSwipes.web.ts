/**
 * Leaves swipes to the side of a scrolling view to the gestures around it: a browser takes them for scrolling, whatever
 * those gestures ask for.
 */
export const leavesSideSwipes: object = { touchAction: 'pan-y' };
