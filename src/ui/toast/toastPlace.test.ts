import { expect, it } from 'vitest';
import { toastBottom } from './toastPlace';

it.each([
  [0, 'compact', 158],
  [30, 'compact', 180],
  [30, 'regular', 118],
] as const)('with an inset of %i in a %s window', (inset, sizeClass, bottom) => {
  expect(toastBottom(inset, sizeClass)).toBe(bottom);
});
