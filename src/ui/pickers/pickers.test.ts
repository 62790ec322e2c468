import { expect, it } from 'vitest';
import { monthCells, stepMonth } from './monthGrid';
import { inputMinute, pickerDate, pickerLocale, pickerMinute } from './pickerTimes';

it('carries every minute of the day through the system dialog', () => {
  for (let minute = 0; minute < 1440; minute++) expect(pickerMinute(pickerDate(minute))).toBe(minute);
});

it.each([
  ['9', '05', '24h', undefined, 545],
  ['24', '00', '24h', undefined, null],
  ['0', '10', '12h', 'AM', null],
  ['12', '00', '12h', 'AM', 0],
  ['12', '30', '12h', 'PM', 750],
  ['8', '60', '24h', undefined, null],
  ['008', '00', '24h', undefined, null],
] as const)('reads the typed time %s:%s (%s %s) as %s', (hours, minutes, format, half, minute) => {
  expect(inputMinute(hours, minutes, format, half)).toBe(minute);
});

it('names the locale of a native picker', () => {
  expect(pickerLocale('zh-Hans', '24h')).toBe('zh_Hans@hours=h23');
  expect(pickerLocale('ar-EG-U-nu-latn', '12h')).toBe('ar_EG@numbers=latn;hours=h12');
});

it('shows a month in six whole weeks', () => {
  const march = monthCells('2026-03-01', 1);
  expect([march.length, march[0], march.at(-1)]).toEqual([42, '2026-02-23', '2026-04-05']);
  expect(monthCells('2026-03-01', 0)[0]).toBe('2026-03-01');
  expect([stepMonth('2026-01-01', -1), stepMonth('2026-01-01', 1)]).toEqual(['2025-12-01', '2026-02-01']);
});
