import { expect, it } from 'vitest';
import { displayOccurrencesForDate } from '@/core';
import { event, reminder } from '@/core/testItems';
import { allDayEntries } from './allDayEntries';

it('all-day reminders have no place on the timeline', () => {
  const allDay = { allDay: true, startMinute: 0, duration: 1440 };
  const items = [event({ id: 'fair', ...allDay }), reminder({ ...allDay }), event()];
  const occurrences = displayOccurrencesForDate(items, '2026-01-05', 'Asia/Shanghai');
  expect(allDayEntries([], occurrences, '2026-01-05')).toMatchObject([
    { kind: 'event', event: { id: 'fair' } },
  ]);
});
