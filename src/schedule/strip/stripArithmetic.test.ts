import { expect, it } from 'vitest';
import {
  centeredDates,
  inertialStripDays,
  resistStripDrag,
  revealStripDate,
  swipeDays,
} from './stripArithmetic';

it.each([
  [-120, 0, false, 2],
  [-120, -1000, false, 4],
  [-120, -1000, true, 2],
  [-125, 0, false, 2],
  [125, 0, false, -3],
  [10, 0, false, 0],
  [-900, -90_000, false, 21],
])(
  'a strip released at %d with velocity %d (reduced: %s) moves %d days',
  (distance, velocity, reduced, days) => {
    expect(inertialStripDays(distance, velocity, 50, 21, reduced)).toBe(days);
  },
);

it('a drag beyond the limit grows heavier and never uncovers more than the days drawn', () => {
  expect(resistStripDrag(1050, 1050, 350)).toBe(1050);
  expect(resistStripDrag(-1400, 1050, 350)).toBeCloseTo(-1174.19, 2);
  expect(resistStripDrag(1e9, 1050, 350)).toBeLessThan(1400);
});

it.each([
  ['a flick', [60, 700, 400, 1, 60], -1],
  ['too slow for a flick', [60, 600, 400, 1, 60], 0],
  ['too short for a flick', [60, 700, 400, 1, 17], 0],
  ['half a page towards the end', [200, 0, 400, 1], -1],
  ['half a page towards the start', [-200, 0, 400, 1], 0],
  ['a flick back over a page already passed', [-900, 700, 400, 3, 60], 2],
  ['far beyond the most pages', [4000, 0, 400, 1], -1],
] as const)('%s', (_name, [offset, velocity, width, most, travelled], days) => {
  expect(swipeDays(offset, velocity, width, most, travelled)).toBe(days);
});

it('the window moves only as far as a date needs', () => {
  const monday = '2026-03-02';
  expect(revealStripDate(monday, '2026-03-01')).toBe('2026-03-01');
  expect(revealStripDate(monday, '2026-03-09')).toBe('2026-03-03');
  expect(revealStripDate(monday, '2026-03-08')).toBe(monday);
  expect(centeredDates('2026-03-01', 3)).toEqual(['2026-02-28', '2026-03-01', '2026-03-02']);
});
