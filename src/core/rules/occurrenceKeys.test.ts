import { describe, expect, it } from 'vitest';
import { shiftOccurrenceKey, withinRepeatWindow } from './occurrenceKeys';

describe('occurrence keys', () => {
  it.each([
    ['p/t/2024-02-28', 2, 'p/t/2024-03-01'],
    ['2023-12-31', 1, '2024-01-01'],
    ['p/t/2024-03-01', -1, 'p/t/2024-02-29'],
  ])('moves %s by %i days', (key, days, moved) => {
    expect(shiftOccurrenceKey(key, days)).toBe(moved);
  });

  it.each([
    ['p/a/2024-01-01', false],
    ['p/a/2024-01-02', false],
    ['p/b/2024-01-02', true],
    ['p/a/2024-01-03', true],
    ['p/a/2024-01-04', true],
    ['p/b/2024-01-04', false],
    ['p/a/2024-01-05', false],
  ])('tells whether %s lies inside the window', (key, inside) => {
    const windowStart = { date: '2024-01-02', keys: ['p/b/2024-01-02'] };
    const windowEnd = { date: '2024-01-04', keys: ['p/a/2024-01-04'] };
    expect(withinRepeatWindow({ windowStart, windowEnd }, key)).toBe(inside);
  });
});
