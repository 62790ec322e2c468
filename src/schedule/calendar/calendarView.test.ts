import { expect, it } from 'vitest';
import {
  monthGrid,
  pickerItems,
  rowOf,
  type StripCalendarView,
  shiftView,
  zoomIn,
  zoomOut,
} from './calendarView';
import { formatDateDigits, readDateDigits } from './dateDigits';
import { stripCalendarLayout } from './stripCalendarLayout';

it('a month page begins with its first week and always has six rows', () => {
  const grid = monthGrid('2026-02-01', 0);
  expect([grid[0], grid.length, grid.at(-1)]).toEqual(['2026-02-01', 42, '2026-03-14']);
  expect(monthGrid('2026-02-01', 1)[0]).toBe('2026-01-26');
  const rows = ['2026-01-31', '2026-02-01', '2026-03-14', '2026-03-15'].map((day) =>
    rowOf('2026-02-01', 0, day),
  );
  expect(rows).toEqual([-1, 0, 5, -1]);
});

it('zooms out to the month and to twelve years around, and in again', () => {
  const year = zoomOut({ level: 'day', anchor: '2026-11-01' });
  const years = zoomOut(year);
  expect([year, years]).toEqual([
    { level: 'month', anchor: '2026' },
    { level: 'year', anchor: '2020' },
  ]);
  expect([pickerItems(years)[0], pickerItems(years)[11], pickerItems(year)[11]]).toEqual([
    '2020',
    '2031',
    '2026-12-01',
  ]);
  expect(zoomIn(zoomIn(years, '2024'), '2024-02-01')).toEqual({ level: 'day', anchor: '2024-02-01' });
});

it.each<[StripCalendarView['level'], string, number, string]>([
  ['day', '2026-01-01', -1, '2025-12-01'],
  ['day', '2026-12-01', 1, '2027-01-01'],
  ['month', '2026', -1, '2025'],
  ['year', '2020', 1, '2032'],
  ['day', '9999-12-01', 1, '9999-12-01'],
  ['year', '9985', 1, '9988'],
])('%s view of %s, %d pages on', (level, anchor, offset, next) => {
  expect(shiftView({ level, anchor }, offset)).toEqual({ level, anchor: next });
});

it.each([
  ['', '', 'YYYY-MM-DD', { kind: 'empty' }],
  ['2', '2', 'YYY-MM-DD', { kind: 'partial' }],
  ['2026', '2026-', 'MM-DD', { kind: 'partial' }],
  ['2026111', '2026-11-1', 'D', { kind: 'partial', month: '2026-11-01' }],
  ['202613', '2026-13-', 'DD', { kind: 'invalid', reason: '请输入 01～12 的月份' }],
  ['09990101', '0999-01-01', '', { kind: 'invalid' }],
  ['20260230', '2026-02-30', '', { kind: 'invalid', month: '2026-02-01', reason: '2026年2月只有 28 天' }],
  ['20261118', '2026-11-18', '', { kind: 'date', date: '2026-11-18' }],
])('typed %j', (digits, typed, rest, reading) => {
  expect(formatDateDigits(digits)).toEqual({ typed, rest });
  expect(readDateDigits(digits)).toMatchObject(reading);
});

it('the card fits its strip, lying and standing', () => {
  const strip = { cellWidth: 54, cellHeight: 70, circleSize: 34, datesTop: 7, height: 84, available: 378 };
  const lying = stripCalendarLayout({ ...strip, vertical: false });
  expect(lying).toMatchObject({ width: 378, height: 368, travel: 284, strip: { circleOffset: 26.5 } });
  expect(lying.cellWidth).toBeCloseTo(49.43, 2);
  const standing = stripCalendarLayout({ ...strip, vertical: true, height: 390, available: 790 });
  expect(standing).toMatchObject({
    cellWidth: 63.142857142857146,
    rowHeight: 49,
    pickerHeight: 314,
    height: 390,
  });
});
