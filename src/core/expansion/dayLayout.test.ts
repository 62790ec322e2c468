import { describe, expect, it } from 'vitest';
import { event, reminder } from '../testItems';
import { layoutEvents } from './dayLayout';
import { occurrencesForDate } from './occurrences';

const DATE = '2026-01-05';

/**
 * Lays out events of the given ids, start and end hours, and tells the column of each and how many there are.
 */
const columns = (...events: [id: string, from: number, to: number][]): string[] => {
  const items = events.map(([id, from, to]) =>
    event({ id, startMinute: from * 60, duration: (to - from) * 60 }),
  );
  return layoutEvents(occurrencesForDate(items, DATE)).map(
    ({ id, column, columns: count }) => `${id} ${column}/${count}`,
  );
};

describe('the layout of a day', () => {
  it.each([
    {
      name: 'reuses a column that is free again and starts anew after a gap',
      events: [
        ['a', 9, 10],
        ['b', 9.5, 10.5],
        ['c', 10, 11],
        ['d', 11, 12],
      ] as const,
      expected: ['a 0/2', 'b 1/2', 'c 0/2', 'd 0/1'],
    },
    {
      name: 'orders events of the same start by id',
      events: [
        ['b', 9, 10],
        ['a', 9, 12],
        ['c', 11, 13],
      ] as const,
      expected: ['a 0/2', 'b 1/2', 'c 1/2'],
    },
  ])('$name', ({ events, expected }) => {
    expect(columns(...events.map(([id, from, to]): [string, number, number] => [id, from, to]))).toEqual(
      expected,
    );
  });

  it('leaves out reminders and whole days', () => {
    const items = [event({ allDay: true, startMinute: 0, duration: 1440 }), reminder()];
    expect(layoutEvents(occurrencesForDate(items, DATE))).toEqual([]);
  });
});
