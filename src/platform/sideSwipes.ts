/** Leaves swipes to the side of a scrolling view to the gestures around it. */
export const leavesSideSwipes: object = {};
