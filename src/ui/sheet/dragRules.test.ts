import { expect, it } from 'vitest';
import { dragFor, goesBackOnRelease, leavesOnRelease, stepsBack } from './dragRules';

it.each([
  [201, 0, true],
  [200, 0, false],
  [100, 600, true],
  [201, -3000, true],
])('a sheet 500 high, dragged %i at %i a second: leaves %s', (drag, velocity, leaves) => {
  expect(leavesOnRelease(drag, velocity, 500)).toBe(leaves);
});

it('a page of a card goes back past 0.35 of the window', () => {
  expect([goesBackOnRelease(130, 60, 400), goesBackOnRelease(139, 0, 400)]).toEqual([true, false]);
});

it('a step goes back after 70 points or with speed', () => {
  expect([stepsBack(71, 0), stepsBack(69, 100), stepsBack(20, 601)]).toEqual([true, false, true]);
});

it('a surface follows the finger outwards, and barely the other way', () => {
  expect([dragFor(80), dragFor(-100)]).toEqual([80, -12]);
});
