import { expect, it } from 'vitest';
import type { ClockFormat } from '@/core';
import { blockHeight, HOUR_HEIGHT } from '@/items/hourGrid';
import { blockFaceForm, locationLines } from './blockFaceForm';

const form = (duration: number, clock: ClockFormat = '24h', width = 94) =>
  blockFaceForm({ height: blockHeight(duration, HOUR_HEIGHT), duration, clock, width });

it.each([
  [15, { compact: true, paddingVertical: 2 }],
  [30, { compact: true, paddingVertical: 6 }],
  [45, { compact: true, paddingVertical: 8 }],
  [60, { compact: false, titleLines: 1, timeHeight: 21 }],
  [90, { compact: false, titleLines: 3, timeHeight: 21 }],
  [120, { compact: false, titleLines: 5, timeHeight: 21 }],
])('a block of %d minutes', (duration, layout) => {
  expect(form(duration)).toMatchObject({ layout, times: 'range' });
});

it('long clock texts and narrow blocks take a line for each time where two fit', () => {
  expect(form(90, '12h')).toMatchObject({ times: 'lines', layout: { titleLines: 2 } });
  expect(form(60, '12h')).toMatchObject({ times: 'start', layout: { compact: false } });
  expect([form(90, '24h', 37).times, form(60, '24h', 37).times]).toEqual(['lines', 'start']);
});

it('a clock text that would be cut leaves its lines to the title', () => {
  expect(form(90, '24h', 20)).toMatchObject({ times: 'none', layout: { titleLines: 4 } });
  expect([form(90, '12h', 37).times, form(60, '24h', 37).times]).toEqual(['none', 'start']);
});

it('the place gets the lines that the title leaves', () => {
  const { layout } = form(120);
  expect([1, 4, 5].map((lines) => locationLines(layout, lines))).toEqual([2, 1, 0]);
});
