import { expect, it } from 'vitest';
import type { MatterDay } from '@/core';
import { day } from '@/core/testItems';
import { dayColors } from './dayColors';
import { photoGeometry } from './photoGeometry';

it.each<[string, Partial<MatterDay>, string, string]>([
  [
    'a photo, whatever else is chosen',
    { photoUri: 'file:///a.jpg', background: 'rose' },
    '#24211F',
    '#FFFFFF',
  ],
  ['no colour', { background: 'none' }, '#F3E9E3', '#24211F'],
  ['no colour, dark', { background: 'none', appearance: 'dark' }, '#2C2723', '#FFF8F3'],
  ['an older name', { background: 'ocean' }, '#D5EBFD', '#283D4D'],
  ['a dark colour', { background: 'sage', appearance: 'dark' }, '#3A4E38', '#EEF6ED'],
])('colours a day with %s', (_, values, background, text) => {
  expect(dayColors(day(values))).toEqual({ background, text });
});

const frame = { width: 1600, height: 1200, scale: 1, x: 0, y: 0 };

it.each([
  [{}, { left: -58, top: 0 }],
  [{ x: 1 }, { left: 0, top: 0 }],
  [{ x: -1 }, { left: -116, top: 0 }],
  [
    { scale: 2, x: 1, y: -1 },
    { left: 0, top: -312 },
  ],
])('a photo placed by %j covers its box', (values, expected) => {
  const { left, top } = photoGeometry(300, 312, { ...frame, ...values });
  expect(left).toBeCloseTo(expected.left);
  expect(top).toBeCloseTo(expected.top);
});
