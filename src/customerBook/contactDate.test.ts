import { expect, it } from 'vitest';
import { contactDate, startOfWeek } from './contactDate';

it.each([
  [27, 21],
  [21, 21],
])('the week of December %i begins on Monday the %i', (day, monday) => {
  expect(startOfWeek(new Date(2026, 11, day, 23, 59).getTime())).toEqual(new Date(2026, 11, monday));
});

it('leaves out a day that can not be read', () => {
  expect(
    ['2026-12-08T04:00:00Z', 'last week', ''].map((at) => contactDate(at, Date.UTC(2026, 11, 24))),
  ).toEqual(['12月8日', '', '']);
});
