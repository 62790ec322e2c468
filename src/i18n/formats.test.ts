import { afterEach, expect, it, vi } from 'vitest';
import { formatDate, formatDay, formatNumber } from '.';

afterEach(() => {
  vi.restoreAllMocks();
});

it('shows a date key as its own day, whatever zone the options name', () => {
  expect(formatDay('2024-03-01', { month: 'long', day: 'numeric', timeZone: 'Pacific/Pago_Pago' })).toBe(
    '3月1日',
  );
  expect(() => formatDay('2024-3-01')).toThrow('Use YYYY-MM-DD.');
  expect(() => formatDay('2024-02-30')).toThrow('Choose a valid calendar date.');
});

it('makes one formatter for a set of options and none for a refused one', () => {
  const Formatter = Intl.DateTimeFormat;
  const made = vi.spyOn(Intl, 'DateTimeFormat').mockImplementation(function make(...options) {
    return new Formatter(...options);
  });
  const options = { minute: 'numeric', timeZone: 'Asia/Kathmandu' } as const;
  expect(formatDate(0, options)).toBe('30');
  expect(formatDate(0, { ...options })).toBe('30');
  expect(made).toHaveBeenCalledTimes(1);
  const unknown = { timeZone: 'Nowhere/Land' };
  expect(() => formatDate(0, unknown)).toThrow(RangeError);
  expect(() => formatDate(0, unknown)).toThrow(RangeError);
});

it('gives the core the clock of the locale as soon as it is loaded', async () => {
  vi.resetModules();
  const { formatMinute } = await import('@/core');
  expect(formatMinute(780, '12h')).toBe('1:00 PM');
  const { formatClock } = await import('./index');
  expect([formatClock(780), formatClock(780, '12h'), formatMinute(780, '12h')]).toEqual([
    '13:00',
    '下午1:00',
    '下午1:00',
  ]);
});

it('groups numbers unless the options say otherwise', () => {
  expect([formatNumber(12345.5), formatNumber(0.5, { style: 'percent' })]).toEqual(['12,345.5', '50%']);
});
