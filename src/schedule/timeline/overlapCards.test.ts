import { expect, it } from 'vitest';
import { displayOccurrencesForDate, layoutEvents } from '@/core';
import { event } from '@/core/testItems';
import { overlapCards } from './overlapCards';

const cards = (...times: [start: number, duration: number][]) => {
  const items = times.map(([startMinute, duration], index) =>
    event({ id: `e${index}`, startMinute, duration }),
  );
  const occurrences = displayOccurrencesForDate(items, '2026-01-05', 'Asia/Shanghai');
  return overlapCards(layoutEvents(occurrences)).map(({ items: { length }, start, end }) => [
    length,
    start,
    end,
  ]);
};

it('only events that need a third column share a card, one for each crowd', () => {
  expect(cards([540, 60], [560, 60])).toEqual([]);
  expect(cards([540, 60], [550, 90], [560, 20], [640, 10], [640, 30], [645, 10])).toEqual([
    [3, 540, 640],
    [3, 640, 670],
  ]);
});
