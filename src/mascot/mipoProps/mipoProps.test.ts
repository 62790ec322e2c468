import { expect, it } from 'vitest';
import { settledFrame } from '../mipoMotion';
import { popStyle } from '../mipoParts';
import { inkPath } from './inkLine';
import { readShare, swapDrop } from './paperMoves';
import { tileMark, tilePlace } from './stripTiles';
import { thoughtDot } from './thoughtDots';

it.each([
  [0, 0, 0.001],
  [0.5, 1, 1.1125],
  [1, 1, 1],
  [2, 1, 1],
])('a prop that is %d there has opacity %d and scale %d', (progress, opacity, scale) => {
  expect(popStyle(progress)).toEqual({ opacity, transform: [{ scale: expect.closeTo(scale, 6) }] });
});

it.each([
  ['held up', 2, -1, 0.4, 1],
  ['down at first', 0, 0, 0.85, 0.35],
  ['highest', 0, 0.3, 0.4, 1],
  ['on its way up', 1, 0.3, 0.6669, 0.6144],
  ['still down', 2, 0.3, 0.85, 0.35],
] as const)('a thought dot is %s', (_, index, seconds, cy, opacity) => {
  const dot = thoughtDot(index, seconds);
  expect(dot.cy).toBeCloseTo(cy, 3);
  expect(dot.opacity).toBeCloseTo(opacity, 3);
});

it('the sheet drops out of sight with its marks and comes back blank', () => {
  expect([0, 0.25, 0.5, 0.75, 1].map(swapDrop)).toEqual([0, 2.25, 9, 2.25, 0]);
  const read = { ...settledFrame, read: [1, 0.5, 0] as const };
  expect(readShare({ ...read, swap: 0.4 }, 1)).toBe(0.5);
  expect(readShare({ ...read, swap: 0.5 }, 0)).toBe(0);
});

it('the days of the strip go round out of sight, and only the one in the middle is marked', () => {
  const days = [0, 1, 2, 3, 4, 5, 6];
  const seen = (scroll: number) =>
    days.map((index) => tilePlace(index, scroll)).filter((at) => Math.abs(at) < 3);
  expect(seen(0)).toEqual([-2, -1, 0, 1, 2]);
  expect(seen(0.25)).toEqual([-2.25, -1.25, -0.25, 0.75, 1.75, 2.75]);
  expect(seen(15)).toEqual([-2, -1, 0, 1, 2]);
  expect(days.map((index) => tileMark(index, 15, 0.8))).toEqual([0, 0, 0, 0.8, 0, 0, 0]);
  expect(days.some((index) => tileMark(index, 2.5, 1) > 0)).toBe(false);
});

it.each([
  [0, 1, 'L7.40 18.30'],
  [0.6, 24, 'L12.92 17.87'],
  [1, 40, 'L16.60 18.30'],
])('the line that is %d written has %d steps', (written, steps, end) => {
  const path = inkPath(written);
  expect(path.startsWith('M7.4 18.3L')).toBe(true);
  expect(path.split('L')).toHaveLength(steps + 1);
  expect(path.endsWith(end)).toBe(true);
});
