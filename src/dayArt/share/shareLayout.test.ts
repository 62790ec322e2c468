import { expect, it } from 'vitest';
import { shareLayout, shareTextLayout } from './shareLayout';

const places = (width: number, height: number) => {
  const { scale, numberTop, labelTop, titleTop, dateTop } = shareLayout(width, height);
  const { signatureY } = shareTextLayout(width, height, 'classic');
  return [scale, numberTop, labelTop, titleTop, dateTop, signatureY];
};

it.each([
  [1920, [3.13, 633.6, 990.47, 1118.82, 1428.73, 1789.15]],
  [1350, [2.692, 445.5, 752.41, 862.79, 1129.31, 1255.54]],
  [1080, [2.254, 367.2, 624.14, 716.55, 939.69, 958.85]],
])('a picture of 1080 × %i has its texts at their places', (height, expected) => {
  for (const [index, place] of places(1080, height).entries())
    expect(place).toBeCloseTo(expected[index] ?? 0, 1);
});

it.each([
  ['classic', 'left', 1920, ['center', 'center', 'center']],
  ['minimal', 'left', 1080, ['center', 'left', 'right']],
  ['editorial', 'right', 1080, ['right', 'right', 'left']],
  ['editorial', 'left', 1920, ['left', 'left', 'right']],
] as const)('%s, %s, %i high: texts, date and signature are aligned', (template, side, height, expected) => {
  const layout = shareTextLayout(1080, height, template, side);
  expect([layout.contentAlign, layout.dateAlign, layout.signatureAlign]).toEqual(expected);
});
