import { afterAll, beforeEach, describe, expect, it } from 'vitest';
import {
  addDays,
  configureClockLocale,
  dayDifference,
  dayKey,
  formatMinute,
  parseDateKey,
  weekDates,
} from './dateKeys';

beforeEach(() => configureClockLocale());
// Other test files may share this module, and the app has set it.
afterAll(() => configureClockLocale('zh-Hans'));

it.each([
  ['2024-2-29', 'Use YYYY-MM-DD.'],
  [' 2024-02-29', 'Use YYYY-MM-DD.'],
  ['2023-02-29', 'Choose a valid calendar date.'],
  ['2024-13-01', 'Choose a valid calendar date.'],
  ['2024-04-31', 'Choose a valid calendar date.'],
  ['0099-12-31', 'Choose a valid calendar date.'],
])('refuses %s', (key, message) => {
  expect(() => parseDateKey(key)).toThrow(message);
});

it('agrees with the platform calendar on every 31st day that has a key', () => {
  const wrong: string[] = [];
  const last = parseDateKey('9999-12-31');
  for (let instant = parseDateKey('0100-01-01'); instant <= last; instant += 31 * 86_400_000) {
    const key = new Date(instant).toISOString().slice(0, 10);
    if (dayKey(instant / 86_400_000) !== key || parseDateKey(key) !== instant) wrong.push(key);
  }
  expect(wrong).toEqual([]);
});

it('moves over leap days and counts days whatever clocks change', () => {
  expect(addDays('2024-02-28', 1)).toBe('2024-02-29');
  expect(addDays('2024-03-01', -1)).toBe('2024-02-29');
  expect(addDays('0100-01-01', -1)).toBe('0099-12-31');
  expect(dayDifference('2024-03-11', '2024-03-09')).toBe(-2);
});

it('begins a week on the chosen day', () => {
  expect(weekDates('2024-03-10')[0]).toBe('2024-03-04');
  expect(weekDates('2024-03-10', 0)).toEqual([10, 11, 12, 13, 14, 15, 16].map((day) => `2024-03-${day}`));
});

describe('clock texts', () => {
  it.each([
    [1440, '24h', '00:00'],
    [-1, '24h', '23:59'],
    [0, '12h', '12:00 AM'],
    [720, '12h', '12:00 PM'],
    [785, '12h', '1:05 PM'],
  ] as const)('writes minute %i in the %s form', (minute, format, text) => {
    expect(formatMinute(minute, format)).toBe(text);
  });

  it('follow the configured locale, except English and unknown ones', () => {
    configureClockLocale('zh-Hans');
    expect(formatMinute(785, '12h')).toBe('下午1:05');
    for (const locale of ['en-US', 'not a locale']) {
      configureClockLocale(locale);
      expect(formatMinute(785, '12h')).toBe('1:05 PM');
    }
  });
});
