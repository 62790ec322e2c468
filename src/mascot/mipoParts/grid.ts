export interface GridBox {
  x: number;
  y: number;
  width: number;
  height: number;
}

/**
 * The figure stands on a grid of 24 units a side. What is drawn of it has more room, for the props around the card.
 */
export const GRID = 24;
export const ROOM: GridBox = { x: -2, y: -6, width: 36, height: 34 };

/** A point of the grid, to the right and down. */
export type GridPoint = readonly [x: number, y: number];

/** What the body turns and stretches about: the middle of the card's lower edge. */
export const PIVOT: GridPoint = [12, 21];

/** How far the card always leans to the right, in degrees. */
export const TILT = 7.2;

/** Where a part of the grid lies in a view whose corner is at `from`, in pixels. */
export const placeOnGrid = ({ x, y, width, height }: GridBox, unit: number, from = { x: 0, y: 0 }) =>
  ({
    position: 'absolute',
    left: (x - from.x) * unit,
    top: (y - from.y) * unit,
    width: width * unit,
    height: height * unit,
  }) as const;

/** A point of the grid as the origin of a canvas' transforms, in pixels. */
export const canvasOrigin = (x: number, y: number, unit: number): [number, number, number] => [
  (x - ROOM.x) * unit,
  (y - ROOM.y) * unit,
  0,
];
