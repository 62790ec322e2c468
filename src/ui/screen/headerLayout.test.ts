import { expect, it } from 'vitest';
import { expectedForm, headerLayout } from './headerLayout';

it.each([
  [292, 200, 90, 40, 'full'],
  [291, 200, 90, 40, 'compact'],
  [181, 200, 90, 40, 'stacked'],
  [244, 200, 90, 0, 'full'],
])(
  'in a width of %i, titles of %i and %i with a subtitle of %i are shown %s',
  (width, full, compact, subtitle, form) => {
    expect(headerLayout(width, full, compact, subtitle)).toBe(form);
  },
);

it.each([
  [390, 1, 'full'],
  [340, 1, 'compact'],
  [390, 2, 'stacked'],
])('a window of %i with texts %i times as large is expected to show a date %s', (window, scale, form) => {
  const texts = { title: '12月24日', compactTitle: '周四 24', subtitle: '周四' };
  const sizes = { titleSize: 28 * scale, subtitleSize: 14 * scale };
  expect(expectedForm({ available: window - 142, ...texts, ...sizes })).toBe(form);
});
