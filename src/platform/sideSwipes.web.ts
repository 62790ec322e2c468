/**
 * Leaves swipes to the side of a scrolling view to the gestures around it: a browser takes them for scrolling, whatever
 * those gestures ask for. A view with a gesture of its own needs it on its content: the gesture would overwrite it.
 */
export const leavesSideSwipes: object = { touchAction: 'pan-y' };
