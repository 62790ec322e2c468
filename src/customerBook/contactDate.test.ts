import { expect, it } from 'vitest';
import { startOfWeek } from './contactDate';

it.each([
  [27, 21],
  [21, 21],
])('the week of December %i begins on Monday the %i', (day, monday) => {
  expect(startOfWeek(new Date(2026, 11, day, 23, 59).getTime())).toEqual(new Date(2026, 11, monday));
});
