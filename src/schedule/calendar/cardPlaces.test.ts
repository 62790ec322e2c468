import { expect, it } from 'vitest';
import { weekDates } from '@/core';
import { shownBand } from './shownRange';
import { stripCalendarLayout } from './stripCalendarLayout';
import { pickerCellAt, travellingCircle } from './travellingCircle';
import { rowsAboveKeyboard } from './useGoToDate';

const layout = stripCalendarLayout({
  vertical: false,
  cellWidth: 54,
  cellHeight: 70,
  circleSize: 34,
  datesTop: 7,
  height: 84,
  available: 378,
});

it('the selected day travels from its place in the strip to its cell in the grid', () => {
  expect(travellingCircle(layout, 3, 16, 0)).toEqual({ x: 172, y: 33.5, size: 34 });
  const arrived = travellingCircle(layout, 3, 16, 0.6);
  expect(arrived).toEqual(travellingCircle(layout, 3, 16, 1));
  expect(arrived).toMatchObject({ y: 68 + 2 * 46 + 5, size: 36 });
});

it('a pinch zooms into the cell between the fingers', () => {
  expect([
    pickerCellAt(layout, 20, 50),
    pickerCellAt(layout, 200, 200),
    pickerCellAt(layout, 360, 340),
  ]).toEqual([0, 7, 11]);
  expect([pickerCellAt(layout, 5, 100), pickerCellAt(layout, 100, 20)]).toEqual([-1, -1]);
});

it('the band of shown days runs from circle to circle', () => {
  const week = weekDates('2026-01-07');
  expect(shownBand(week, '2026-01-06', '2026-01-08', 50)).toEqual({ visible: true, start: 57, width: 136 });
  expect(shownBand(week, '2026-01-12', '2026-01-18', 50)).toEqual({ visible: false, start: -43, width: 36 });
});

it('the keyboard leaves the rows above it, with the wanted one among them', () => {
  expect(rowsAboveKeyboard(layout, null, 5)).toEqual({ rows: 6, scrolled: 0 });
  expect(rowsAboveKeyboard(layout, 230, 4)).toEqual({ rows: 3, scrolled: 2 });
  expect(rowsAboveKeyboard(layout, 20, 0)).toEqual({ rows: 1, scrolled: 0 });
});
