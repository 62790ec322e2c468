import { expect, it } from 'vitest';
import { displayOccurrencesForDate } from '@/core';
import { reminder } from '@/core/testItems';
import { HOUR_HEIGHT, layoutReminders, pillTop } from './hourGrid';

const markers = (minutes: number[], width: number) => {
  const items = minutes.map((startMinute, index) => reminder({ id: `reminder-${index}`, startMinute }));
  const occurrences = displayOccurrencesForDate(items, '2026-01-05', 'Asia/Shanghai');
  return layoutReminders(occurrences, HOUR_HEIGHT, width);
};

it.each([
  ['half an hour apart in a narrow column', [600, 630], 87, [[600, 0, 2, true]]],
  [
    'half an hour apart in a wide column',
    [600, 630],
    88,
    [
      [600, 0, 1, false],
      [630, 1, 1, false],
    ],
  ],
  ['three within twenty minutes', [600, 610, 620], 120, [[600, 0, 3, true]]],
  [
    'three within forty minutes',
    [600, 620, 640],
    120,
    [
      [600, 0, 1, false],
      [620, 1, 1, false],
      [640, 0, 1, false],
    ],
  ],
  ['two at the same minute', [600, 600], 120, [[600, 0, 2, false]]],
])('reminders %s', (_name, minutes, width, expected) => {
  expect(
    markers(minutes, width).map((each) => [each.minute, each.lane, each.items.length, each.nearby]),
  ).toEqual(expected);
});

it('markers stay within the day, their pills on the line of their minute', () => {
  const places = markers([0, 720, 1439], 120).map((marker) => [marker.top, pillTop(marker, HOUR_HEIGHT)]);
  expect(places).toEqual([
    [0, 0],
    [842, 10],
    [1684, 20],
  ]);
});
