import { expect, it } from 'vitest';
import {
  type DayCount,
  heldWindowStart,
  nextDayCount,
  panelDocks,
  stripDayCount,
  weekColumns,
  wideWindowStart,
} from './wideWindow';

it.each<[width: number, inset: number, max: DayCount, columns: DayCount]>([
  [720, 48, 7, 7],
  [719, 48, 7, 5],
  [743, 72, 7, 5],
  [528, 48, 7, 5],
  [527, 48, 7, 3],
  [2000, 48, 5, 5],
])('%d wide with an axis of %d and at most %d days: %d columns', (width, inset, max, columns) => {
  expect(weekColumns(width, inset, max)).toBe(columns);
});

it('the panel docks once seven columns fit beside it', () => {
  expect([panelDocks(1099, 48), panelDocks(1100, 48), panelDocks(1100, 72)]).toEqual([false, true, false]);
});

it.each([
  [377, 7],
  [1000, 17],
  [1026, 19],
])('a strip %d wide has %d days', (width, days) => {
  expect(stripDayCount(width)).toBe(days);
});

it('a week starts on its first day, fewer days lie around the date', () => {
  // A Thursday.
  const starts = ([7, 5, 3] as const).map((count) => wideWindowStart('2026-01-01', count, 1));
  expect(starts).toEqual(['2025-12-29', '2025-12-30', '2025-12-31']);
  expect(wideWindowStart('2026-01-01', 7, 0)).toBe('2025-12-28');
});

it.each<[selection: string, count: DayCount, start: string]>([
  ['2026-01-07', 7, '2026-01-07'],
  ['2026-01-13', 7, '2026-01-07'],
  ['2026-01-14', 7, '2026-01-12'],
  ['2026-01-06', 7, '2026-01-05'],
  ['2026-01-10', 3, '2026-01-09'],
])('from a Wednesday on, with %s selected %d days start on %s', (selection, count, start) => {
  expect(heldWindowStart('2026-01-07', selection, count, 1)).toBe(start);
});

it.each<[count: DayCount, more: boolean, columns: DayCount, next: DayCount | undefined]>([
  [3, true, 7, 5],
  [7, false, 7, 5],
  [7, true, 7, undefined],
  [3, false, 7, undefined],
  [5, true, 5, undefined],
])('from %d days, more: %s, with room for %d: %s', (count, more, columns, next) => {
  expect(nextDayCount(count, more, columns)).toBe(next);
});
