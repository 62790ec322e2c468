import type { StripGeometry } from '../calendar/stripCalendarLayout';

const LEAST_CELL = 44;
const CIRCLE = 34;
const LEAST_CIRCLE = 28;
/** What a cell of the vertical strip needs besides its circle: the label, and some air. */
const CELL_EXTRAS = 12 + 14;

export const STRIP_PADDING = 7;
const CELL_HEIGHT = 70;

interface LyingStrip {
  viewportWidth: number;
  count: number;
}

/** The measures of the strip under the header. */
export function lyingStrip({ viewportWidth, count }: LyingStrip): StripGeometry {
  const cellWidth = viewportWidth / count;
  return {
    vertical: false,
    cellWidth,
    cellHeight: CELL_HEIGHT,
    circleSize: CIRCLE,
    datesTop: STRIP_PADDING,
    height: CELL_HEIGHT + 2 * STRIP_PADDING,
    available: viewportWidth,
    ...(count !== 7 && { width: viewportWidth }),
  };
}

interface StandingStrip {
  dateCellWidth: number;
  viewportHeight: number;
  columnHeight: number;
  bottomInset: number;
  windowWidth: number;
  count: number;
}

/** The measures of the strip beside the full-screen week. */
export function standingStrip(strip: StandingStrip): StripGeometry {
  const { dateCellWidth, viewportHeight, columnHeight, bottomInset, windowWidth, count } = strip;
  const cellWidth = Math.max(LEAST_CELL, dateCellWidth);
  const cellHeight = Math.max(LEAST_CELL, viewportHeight / 7);
  return {
    vertical: true,
    cellWidth,
    cellHeight,
    circleSize: Math.min(CIRCLE, Math.max(LEAST_CIRCLE, cellHeight - CELL_EXTRAS)),
    datesTop: 0,
    height: columnHeight - bottomInset,
    available: windowWidth - cellWidth,
    ...(count !== 7 && { width: cellWidth * count }),
  };
}
