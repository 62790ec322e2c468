export const TILES = [0, 1, 2, 3, 4, 5, 6];
const COUNT = TILES.length;

/**
 * Where a day of the strip stands, counted from the middle. Five are seen at a time: a day has left on the left before it
 * comes back on the right.
 */
export const tilePlace = (index: number, scroll: number): number => {
  'worklet';
  return ((((index + 1 - scroll) % COUNT) + COUNT) % COUNT) - 3;
};

/** How much a day is marked as the one that was looked for. */
export const tileMark = (index: number, scroll: number, found: number): number => {
  'worklet';
  return Math.abs(tilePlace(index, scroll)) < 0.5 ? found : 0;
};
