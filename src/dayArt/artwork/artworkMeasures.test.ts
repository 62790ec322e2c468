import { expect, it } from 'vitest';
import { day } from '@/core/testItems';
import { artworkHeight, isLongTitle } from './detailMeasures';
import { fittedBlockSize, fittedSize } from './textRoom';

const box = { width: 345, height: 300, variant: 'detail', hasUnits: false, fontScale: 1 } as const;

it('a picture grows with larger texts, and never shrinks below its height', () => {
  expect(artworkHeight(day(), box)).toBe(300);
  expect(artworkHeight(day(), { ...box, fontScale: 1.3 })).toBe(390);
  expect(artworkHeight(day(), { ...box, fontScale: 0.8 })).toBe(300);
});

it.each([
  ['a'.repeat(60), false],
  ['a'.repeat(61), true],
  ['日'.repeat(45), false],
  ['日'.repeat(46), true],
])('a title that is cut can be shown whole: %s', (title, expected) => {
  expect(isLongTitle(title, 345)).toBe(expected);
});

it('a long count shrinks to its line', () => {
  expect(fittedSize('957', 72, 300)).toBe(72);
  expect([0, -24].map((room) => fittedSize('957', 72, room))).toEqual([1, 1]);
  expect(fittedSize('12年 11个月 29天', 54, 300)).toBeLessThan(40);
});

it.each([
  ['妈妈的生日', 23, 23],
  ['Celebrate the launch with Anna and everyone', 23, 23],
  ['日'.repeat(160), 10, 12],
  ['a long title '.repeat(12), 12, 16],
])('a title of a shared picture is as large as it can be read whole: %s', (title, least, most) => {
  const size = fittedBlockSize(title, 23, { width: 297, height: 90, lineHeight: 30 / 23 });
  expect(size).toBeGreaterThanOrEqual(least);
  expect(size).toBeLessThanOrEqual(most);
});
