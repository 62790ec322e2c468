import { expect, it } from 'vitest';
import {
  draggedPages,
  opensOnRelease,
  pageOnRelease,
  pinchedPages,
  pulledProgress,
  zoomOnRelease,
} from './calendarMotion';

const TRAVEL = 284;

it('the card never closes further than closed, nor stretches beyond its limit', () => {
  expect(pulledProgress(-0.4, TRAVEL)).toEqual({ progress: 0, atLimit: false });
  expect(pulledProgress(0.7, TRAVEL)).toEqual({ progress: 0.7, atLimit: false });
  expect(pulledProgress(9, TRAVEL)).toEqual({ progress: 1 + 36 / TRAVEL, atLimit: true });
});

it.each([
  [0.5, 0, false],
  [0.51, 0, true],
  [0.1, 1000, true],
  [0.9, -1000, false],
])('released at %d with velocity %d it opens: %s', (progress, velocity, opens) => {
  expect(opensOnRelease(progress, velocity, TRAVEL)).toBe(opens);
});

it('a release turns one page at most', () => {
  expect(draggedPages(-300, 350)).toBe(-300);
  expect(draggedPages(-800, 350)).toBeGreaterThan(-700);
  expect(
    [
      [-170, 0],
      [-170, -20],
      [180, 0],
      [-5000, -9000],
    ].map(([x = 0, v = 0]) => pageOnRelease(x, v, 350)),
  ).toEqual([0, 1, -1, 1]);
});

it.each([
  ['day', 1.5, 0, 1.075, 0, 0],
  ['year', 0.5, -2, 0.925, 0, 0],
  ['month', 0.9, -0.7, 0.9, 0, -1],
  ['month', 0.9, -0.5, 0.9, 0, 0],
  ['month', 1.2, 0, 1.2, 1, 1],
  ['day', 0.8, 0, 0.8, -1, -1],
] as const)('a pinch on the %s level to %d', (level, scale, velocity, shown, direction, zoom) => {
  const pinched = pinchedPages(scale, level);
  expect(pinched.scale).toBeCloseTo(shown);
  expect([pinched.direction, zoomOnRelease(scale, velocity, level)]).toEqual([direction, zoom]);
});
