import { expect, it } from 'vitest';
import { movedPhoto } from './cropPan';

const box = { width: 300, height: 312 };
const frame = { width: 1600, height: 1200, scale: 1, x: 0, y: 0 };

it.each([
  ['follows the finger one to one', frame, { x: 29, y: 0 }, { x: 0.5, y: 0 }],
  ['stops at its edge', frame, { x: 400, y: 0 }, { x: 1, y: 0 }],
  [
    'has no way where nothing overflows',
    { ...frame, width: 300, height: 312 },
    { x: 50, y: 50 },
    { x: 0, y: 0 },
  ],
  ['moves both ways once it is enlarged', { ...frame, scale: 2 }, { x: -266, y: 78 }, { x: -1, y: 0.5 }],
])('a dragged photo %s', (_, placed, by, expected) => {
  const { x, y } = movedPhoto(box, placed, { x: 0, y: 0 }, by);
  expect([x, y]).toEqual([expect.closeTo(expected.x), expect.closeTo(expected.y)]);
});
