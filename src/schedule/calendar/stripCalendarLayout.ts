/** What the week date strip reports about itself. */
export interface StripGeometry {
  /** The strip stands beside the full-screen week. */
  vertical: boolean;
  cellWidth: number;
  cellHeight: number;
  circleSize: number;
  /** Space above the day cells. */
  datesTop: number;
  height: number;
  /** The room beside a vertical strip. */
  available: number;
  /** The card's width, where the strip shows another number of days than seven. */
  width?: number;
}

/** The measures of the calendar card. */
export interface StripCalendarLayout {
  /** The card slides out sideways. */
  vertical: boolean;
  /** The strip's size across the direction in which the card opens. */
  stripExtent: number;
  width: number;
  height: number;
  /** How far the card moves between closed and open. */
  travel: number;
  cellWidth: number;
  rowHeight: number;
  gridLeft: number;
  gridRight: number;
  monthBarTop: number;
  weekdaysTop: number;
  gridTop: number;
  pickerTop: number;
  pickerHeight: number;
  pickerColumns: number;
  /** Where the selected day's circle stands in the strip, from where it travels into the grid. */
  strip: {
    left: number;
    cellWidth: number;
    cellHeight: number;
    circleSize: number;
    datesTop: number;
    /** The top of a day's circle inside its cell. */
    circleOffset: number;
  };
}

/** The diameter of a day's circle in the grid. */
export const DAY_CIRCLE = 36;
/** The height of the zone of the grabber at the card's lower edge; a pinned card has none. */
export const GRABBER_ZONE = 24;
/** The height of the weekday label above a day's circle in the strip. */
export const STRIP_LABEL_HEIGHT = 12;
export const STRIP_LABEL_GAP = 5;
export const STRIP_CELL_PADDING = 7;

const GRID_MARGIN = 16;

function portraitLayout(geometry: StripGeometry): StripCalendarLayout {
  const { cellWidth, cellHeight, circleSize, datesTop, width = 7 * cellWidth } = geometry;
  const height = 368;
  const stripExtent = 2 * datesTop + cellHeight;
  const label = STRIP_LABEL_HEIGHT + STRIP_LABEL_GAP;
  const free = cellHeight - 2 * STRIP_CELL_PADDING - (label + circleSize);
  return {
    vertical: false,
    stripExtent,
    width,
    height,
    travel: height - stripExtent,
    cellWidth: (width - 2 * GRID_MARGIN) / 7,
    rowHeight: 46,
    gridLeft: GRID_MARGIN,
    gridRight: GRID_MARGIN,
    monthBarTop: 0,
    weekdaysTop: 48,
    gridTop: 68,
    pickerTop: 48,
    pickerHeight: 296,
    pickerColumns: 3,
    strip: {
      left: 0,
      cellWidth,
      cellHeight,
      circleSize,
      datesTop,
      circleOffset: STRIP_CELL_PADDING + free / 2 + label,
    },
  };
}

function landscapeLayout(geometry: StripGeometry): StripCalendarLayout {
  const { cellHeight, circleSize, datesTop, height, available } = geometry;
  const cellWidth = Math.min(64, Math.max(48, (available * 0.6 - 2 * GRID_MARGIN) / 7));
  const width = 2 * GRID_MARGIN + 7 * cellWidth;
  const rowHeight = Math.max(40, Math.floor((height - 84 - 12) / 6));
  return {
    vertical: true,
    stripExtent: geometry.cellWidth,
    width,
    height,
    travel: width - geometry.cellWidth,
    cellWidth,
    rowHeight,
    gridLeft: GRID_MARGIN,
    gridRight: GRID_MARGIN,
    monthBarTop: 0,
    weekdaysTop: 64,
    gridTop: 84,
    pickerTop: 64,
    pickerHeight: 84 + 6 * rowHeight - 64,
    pickerColumns: 4,
    strip: {
      left: 0,
      cellWidth: geometry.cellWidth,
      cellHeight,
      circleSize,
      datesTop,
      circleOffset: (cellHeight - (STRIP_LABEL_HEIGHT + circleSize)) / 2 + STRIP_LABEL_HEIGHT,
    },
  };
}

/** The calendar card that grows out of a strip. */
export const stripCalendarLayout = (geometry: StripGeometry): StripCalendarLayout =>
  geometry.vertical ? landscapeLayout(geometry) : portraitLayout(geometry);
