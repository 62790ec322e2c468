/** From this growth of the system's texts on, what else stands side by side needs lines of its own. */
export const LARGE_TEXT = 1.3;
