import { pageGutter } from '@/theme';

/** At both sides of a column. */
export const MARGINS = 2 * pageGutter;
const WIDEST = 560;

/** The width of cards and pages in a window that is no wider than a phone. */
export const columnWidth = (windowWidth: number): number => Math.min(windowWidth, WIDEST) - MARGINS;
