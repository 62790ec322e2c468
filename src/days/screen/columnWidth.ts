/** At both sides of a column. */
export const MARGINS = 48;
const WIDEST = 560;

/** The width of cards and pages in a window that is no wider than a phone. */
export const columnWidth = (windowWidth: number): number => Math.min(windowWidth, WIDEST) - MARGINS;
