import { describe, expect, it } from 'vitest';
import { addDays } from '../clock/dateKeys';
import { displayOccurrencesForDate } from '../expansion/occurrences';
import { event, frozen, reminder } from '../testItems';
import type { OccurrenceExceptions, ScheduleItem } from '../types';
import { isCompletable, overdueOccurrences, setDone, snoozeOccurrence } from './completion';
import { updateScheduleItem } from './edits';

const DONE = '2026-03-09T02:30:00.000Z';
/** A Wednesday. */
const TODAY = '2026-03-11';
const KEY = '2026-03-09';

const weekly = (exceptions?: OccurrenceExceptions, values: Partial<ScheduleItem> = {}) =>
  reminder({
    date: '2026-02-02',
    repeat: { frequency: 'weekly', weekdays: [1] },
    ...(exceptions && { exceptions }),
    ...values,
  });

describe('marking done', () => {
  it('is for reminders of their own', () => {
    expect([reminder(), event(), reminder({ linkedEventId: 'event' })].map(isCompletable)).toEqual([
      true,
      false,
      false,
    ]);
  });

  it('leaves no trace when it is undone', () => {
    const item = frozen(weekly());
    const done = frozen(setDone(item, KEY, DONE));
    expect(done.exceptions).toEqual({ [KEY]: { done: DONE } });
    expect(setDone(done, KEY)).toStrictEqual(item);
  });

  it('keeps the other changes of the occurrence', () => {
    const changed = weekly({ [KEY]: { patch: { title: '改过' } } });
    expect(setDone(setDone(changed, KEY, DONE), KEY)).toStrictEqual(changed);
  });
});

describe('snoozing', () => {
  const target = { date: '2026-03-12', startMinute: 600 };

  it('moves a one-time reminder itself', () => {
    const item = frozen(reminder({ date: KEY, exceptions: { [KEY]: { done: DONE } } }));
    expect(snoozeOccurrence(item, KEY, target)).toStrictEqual(reminder(target));
  });

  it('moves one occurrence of a repeating one', () => {
    const item = frozen(weekly({ [KEY]: { done: DONE, patch: { title: '改过' } } }));
    expect(snoozeOccurrence(item, KEY, target)).toStrictEqual(
      weekly({ [KEY]: { patch: { title: '改过', ...target, allDay: false } } }),
    );
  });
});

describe('overdue reminders', () => {
  const overdue = (...items: ScheduleItem[]) =>
    overdueOccurrences(items, TODAY, 'Asia/Shanghai').map(({ occurrence, daysLate }) => [
      occurrence.id,
      daysLate,
    ]);
  const once = (id: string, daysAgo: number, startMinute = 540) =>
    reminder({ id, date: addDays(TODAY, -daysAgo), startMinute });

  it.each<[string, ScheduleItem, number | null]>([
    ['whose latest occurrence is not done', weekly(), 2],
    ['whose latest occurrence is done', weekly({ [KEY]: { done: DONE } }), null],
    ['put off beyond today', weekly({ [KEY]: { patch: { date: '2026-03-12' } } }), null],
    ['due again today', weekly(undefined, { repeat: { frequency: 'daily' } }), null],
    ['of thirty days ago', once('reminder', 30), 30],
    ['of thirty-one days ago', once('reminder', 31), null],
    ['linked to an event', { ...once('reminder', 1), linkedEventId: 'event' }, null],
    ['that is an event', event({ date: KEY }), null],
  ])('tells of an item %s how late it is', (_, item, daysLate) => {
    expect(overdue(item)).toEqual(daysLate === null ? [] : [[item.id, daysLate]]);
  });

  it('goes on with a series that was changed from an occurrence on', () => {
    const daily = weekly(undefined, { repeat: { frequency: 'daily' } });
    const changed = { ...daily, date: TODAY, startMinute: 600 };
    expect(overdue(...updateScheduleItem([daily], changed, 'following', TODAY, 0))).toEqual([]);
  });

  it('puts the latest first, then the earliest of the day', () => {
    const items = [once('a', 1), once('b', 3, 600), once('c', 3), once('d', 3)];
    expect(overdue(...items)).toEqual([
      ['d', 3],
      ['c', 3],
      ['b', 3],
      ['a', 1],
    ]);
  });

  it('leave what is kept of the schedule as it is, so that its rows need no drawing', () => {
    const items = Array.from({ length: 60 }, (_, index) => [
      event({ id: `event-${index}` }),
      reminder({ id: `reminder-${index}` }),
    ]).flat();
    const shown = displayOccurrencesForDate(items, '2026-01-05', 'UTC');
    overdueOccurrences(items, '2026-01-06', 'UTC');
    expect(displayOccurrencesForDate(items, '2026-01-05', 'UTC')).toBe(shown);
  });
});
