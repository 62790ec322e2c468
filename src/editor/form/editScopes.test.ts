import { expect, it } from 'vitest';
import { displayOccurrencesForDate, type EditScope, type ScheduleItem, type TimeSlot } from '@/core';
import { event } from '@/core/testItems';
import { offeredScopes, scopedDraft, slotConflicts } from './editScopes';
import { formSubject } from './formSubject';

const zone = 'Asia/Shanghai';

const daily = (...times: TimeSlot[]): Pick<ScheduleItem, 'repeat'> => ({
  repeat: {
    frequency: 'daily',
    patterns: [{ id: 'p', recurrence: { frequency: 'daily', interval: 1 }, times }],
  },
});
const morning = { id: 'a', startMinute: 540, duration: 60 };
const evening = { id: 'b', startMinute: 1200, duration: 60 };

const opened = (values: Partial<ScheduleItem>) => {
  const events = [event({ timeZone: zone, customerId: 'wang', ...values })];
  const target = displayOccurrencesForDate(events, '2026-01-07', zone).at(-1);
  if (!target) throw new Error('nothing on that day');
  const subject = formSubject({ target, handsOver: false }, events);
  const sources = { subject, events, zone, categories: [] };
  return { subject, scoped: (scope: EditScope) => scopedDraft(target, scope, sources) };
};

it.each<[string, Partial<ScheduleItem>, boolean]>([
  ['an event with two times', daily(morning, evening), true],
  ['an event with one time', daily(morning), false],
  ['a reminder', { ...daily(morning, evening), itemType: 'reminder' }, false],
])('offers the repeating time of %s: %s', (_, values, expected) => {
  const { subject } = opened(values);
  expect(offeredScopes(subject, false).includes('slot')).toBe(expected);
  expect(offeredScopes(subject, true)).toEqual(['occurrence', 'following', 'series']);
});

it('shows what is stored for the chosen scope', () => {
  const { scoped } = opened(daily(morning, evening));
  const stored = { title: '例会', customerId: 'wang', note: '' };
  expect(scoped('series')).toMatchObject({ ...stored, eventDate: '2026-01-05' });
  expect(scoped('following')).toMatchObject({ ...stored, eventDate: '2026-01-07' });
  expect(scoped('slot')).toMatchObject({ startMinute: 1200, eventDate: '2026-01-05' });
});

it('tells where a moved time meets another', () => {
  const { subject, scoped } = opened(daily(morning, evening));
  const slot = scoped('slot');
  expect(slotConflicts(slot, subject)).toEqual([]);
  expect(slotConflicts({ ...slot, startMinute: 570 }, subject)).toMatchObject([
    { kind: 'overlap', date: '2026-01-05' },
  ]);
});
