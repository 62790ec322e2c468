/** A phone presses the focused control at the space key by itself. */
export const pressOnSpace = (_press: () => void): object => ({});
