import { expect, it } from 'vitest';
import { lyingStrip, standingStrip } from './stripGeometry';

it('tells the calendar its own width only where it shows more than a week', () => {
  expect(lyingStrip({ viewportWidth: 350, count: 7 })).toMatchObject({ cellWidth: 50, height: 84 });
  expect('width' in lyingStrip({ viewportWidth: 350, count: 7 })).toBe(false);
  expect(lyingStrip({ viewportWidth: 900, count: 9 })).toMatchObject({ cellWidth: 100, width: 900 });
});

it.each([
  [700, 100, 34],
  [280, 44, 28],
])('a column %d high has cells of %d with circles of %d', (viewportHeight, cellHeight, circleSize) => {
  const strip = {
    dateCellWidth: 30,
    viewportHeight,
    columnHeight: 400,
    bottomInset: 20,
    windowWidth: 844,
    count: 7,
  };
  expect(standingStrip(strip)).toMatchObject({
    cellHeight,
    circleSize,
    cellWidth: 44,
    height: 380,
    available: 800,
  });
});
