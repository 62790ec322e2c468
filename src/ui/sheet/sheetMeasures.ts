/** How far the backdrop dims behind a sheet, and behind a page pushed from the side. */
export const BACKDROP = 1;
export const PUSH_BACKDROP = 0.45;

/** The part of its way out that a sheet must be dragged to leave. */
export const DISMISS_SHARE = 0.4;
