import { DAY_CIRCLE, type StripCalendarLayout } from './stripCalendarLayout';

/** The circle has arrived in the grid once the card is open so far. */
const ARRIVES_AT = 0.6;

interface CirclePlace {
  x: number;
  y: number;
  size: number;
}

/** Where the selected day's circle is on its way from the strip into the grid. */
export function travellingCircle(
  { vertical, strip, gridLeft, gridTop, cellWidth, rowHeight }: StripCalendarLayout,
  stripIndex: number,
  gridIndex: number,
  progress: number,
): CirclePlace {
  'worklet';
  const part = Math.min(1, Math.max(0, progress / ARRIVES_AT));
  const inset = (strip.cellWidth - strip.circleSize) / 2;
  const startX = vertical ? inset : strip.left + stripIndex * strip.cellWidth + inset;
  const startY = strip.datesTop + (vertical ? stripIndex * strip.cellHeight : 0) + strip.circleOffset;
  const endX = gridLeft + (gridIndex % 7) * cellWidth + (cellWidth - DAY_CIRCLE) / 2;
  const endY = gridTop + Math.floor(gridIndex / 7) * rowHeight + (rowHeight - DAY_CIRCLE) / 2;
  return {
    x: startX + (endX - startX) * part,
    y: startY + (endY - startY) * part,
    size: strip.circleSize + (DAY_CIRCLE - strip.circleSize) * part,
  };
}

/** The picker cell at a point of the card; -1 beside all of them. */
export function pickerCellAt(
  { gridLeft, cellWidth, pickerTop, pickerHeight, pickerColumns }: StripCalendarLayout,
  x: number,
  y: number,
): number {
  'worklet';
  const rows = 12 / pickerColumns;
  const column = Math.floor(((x - gridLeft) / (7 * cellWidth)) * pickerColumns);
  const row = Math.floor(((y - pickerTop) / pickerHeight) * rows);
  const isInside = column >= 0 && column < pickerColumns && row >= 0 && row < rows;
  return isInside ? row * pickerColumns + column : -1;
}
