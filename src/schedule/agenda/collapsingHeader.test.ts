import { expect, it } from 'vitest';
import { displayOccurrencesForDate } from '@/core';
import { event, reminder } from '@/core/testItems';
import {
  emptyAgenda,
  endRoom,
  filterHidesFocus,
  focusOffset,
  headerForm,
  headerOpacity,
} from './collapsingHeader';

const date = '2026-01-05';
const heights = { full: 200, pinned: 100 };
const place = { allDay: false, position: 500, entries: 3, heights, viewport: 600 };

it('the header shrinks to its pinned form, unless the window can’t hold it whole', () => {
  expect(headerForm({ full: null, pinned: null }, 3, 600)).toMatchObject({ pinned: 132, pins: true });
  expect(headerForm(heights, 3, 600)).toEqual({ pinned: 100, threshold: 92, pins: true });
  expect(headerForm({ full: 900, pinned: 700 }, 14, 600).pins).toBe(false);
  expect(headerForm(heights, 0, 600).pins).toBe(false);
});

it('no list scrolls on until its last row has gone below the header', () => {
  const many = { full: 560, pinned: 360 };
  const room = (measured: typeof heights, timed: number) =>
    endRoom(headerForm(measured, 8, 600), measured.full, 600, timed);
  expect([room(heights, 9), room(many, 9), room(many, 0)]).toEqual([210, 168, 40]);
});

it('one form of the header follows the other over the last stretch, and the two never mix', () => {
  const shown = [0, 68, 74, 80, 86, 92, 300].map((offset) => headerOpacity(offset, 92));
  expect(shown.map(({ full }) => full)).toEqual([1, 1, 0.5, 0, 0, 0, 0]);
  expect(shown.map(({ pinned }) => pinned)).toEqual([0, 0, 0, 0, 0.5, 1, 1]);
});

it.each([
  ['right below the pinned header', {}, 392],
  ['never with the header half collapsed', { position: 150 }, 92],
  ['below the top of a list without header', { entries: 0 }, 492],
  [
    'at the top for an all-day item, measured or not',
    { allDay: true, heights: { full: 200, pinned: null } },
    0,
  ],
  ['where a header that scrolls along has it', { allDay: true, viewport: 150 }, 492],
  ['not before its row is laid out', { position: undefined }, null],
  ['not before the pinned header is measured', { heights: { full: 200, pinned: null } }, null],
])('a focused row shows %s', (_name, change, offset) => {
  expect(focusOffset({ ...place, ...change })).toBe(offset);
});

it('tells a filtered day from an empty one, and sees a focus that the filter hides', () => {
  const items = displayOccurrencesForDate([event(), reminder()], date, 'Asia/Shanghai');
  const [first] = items;
  if (!first) throw new Error('The event has no occurrence.');
  expect([
    emptyAgenda([first], [], 'reminders'),
    emptyAgenda([], [], 'events'),
    emptyAgenda(items, [], 'events'),
  ]).toEqual(['filtered', 'empty', null]);
  const focus = { event: first, request: 1 };
  const hides = (day: string, filter: 'all' | 'events' | 'reminders') =>
    filterHidesFocus(focus, day, items, filter);
  expect([hides(date, 'reminders'), hides(date, 'events'), hides('2026-01-06', 'reminders')]).toEqual([
    true,
    false,
    false,
  ]);
});
