import { expect, it } from 'vitest';
import { addDays, displayOccurrencesForDate, type RepeatRule, type ScheduleItem } from '@/core';
import { event, frozen, reminder } from '@/core/testItems';
import { occurrenceIdsBetween } from './manageFilters';
import { lastStartDay, manageStatus } from './manageStatus';

const today = '2026-03-09';
const zone = 'Asia/Shanghai';
const weekly: RepeatRule = { frequency: 'weekly', interval: 1, weekdays: [1] };
const at = (id: string, values: Partial<ScheduleItem>) =>
  event({ id, date: today, timeZone: zone, ...values });
const cancelled = { cancelled: true };

const events: ScheduleItem[] = frozen([
  at('earlier today', { startMinute: 60 }),
  at('overnight', { date: '2026-03-08', startMinute: 1400, duration: 120 }),
  at('ended at midnight', { date: '2026-03-08', startMinute: 1380, duration: 60 }),
  at('long over', { date: '2026-01-05', startMinute: 1400, duration: 120 }),
  at('three days', { date: '2026-03-07', startMinute: 0, duration: 4320, allDay: true }),
  at('past days', { date: '2026-02-07', startMinute: 0, duration: 4320, allDay: true }),
  at('ahead', { date: '2026-04-01' }),
  at('elsewhere', { date: '2026-03-08', startMinute: 1320, timeZone: 'America/New_York' }),
  at('moved on', { date: '2026-02-02', exceptions: { '2026-02-02': { patch: { date: '2026-03-20' } } } }),
  at('deleted once', { date: '2026-03-20', exceptions: { '2026-03-20': cancelled } }),
  at('series', { date: '2026-01-06', repeat: weekly, exceptions: { '2026-03-09': cancelled } }),
  at('ended series', { date: '2025-06-02', repeat: { ...weekly, until: '2026-02-20' } }),
  at('counted series', { date: '2025-06-02', repeat: { ...weekly, count: 3 } }),
  at('split series', {
    date: '2026-01-05',
    repeat: { ...weekly, windowEnd: { date: '2026-02-02', keys: [] } },
  }),
  reminder({ id: 'day before', date: '2026-03-31', linkedEventId: 'ahead', reminderOffsetMinutes: 1440 }),
  reminder({ id: 'day after', date: '2026-01-07', linkedEventId: 'series', startMinute: 480 }),
]);

const shownOn = (id: string, day: string) =>
  displayOccurrencesForDate(events, day, zone).filter((occurrence) => occurrence.id === id);
const days = (from: string, count: number) =>
  Array.from({ length: count }, (_, index) => addDays(from, index));

it.each(events)('finds where "$id" stands as a look at every single day does', (item) => {
  const next = days(today, 60).find((day) => shownOn(item.id, day).length > 0);
  const status = manageStatus(item, events, today, zone);
  expect(status.group === 'ended').toBe(next === undefined);
  if (next) {
    const [first] = shownOn(item.id, next);
    const minute = String(first?.displayStartMinute).padStart(4, '0');
    expect(status.key).toBe(`${next}:${minute}`);
  }

  const endless = item.id === 'series' || item.id === 'day after';
  const starts = days('2025-06-01', 420).filter((day) =>
    shownOn(item.id, day).some(({ displayContinued }) => !displayContinued),
  );
  expect(lastStartDay(item, events, zone)).toBe(endless ? undefined : starts.at(-1));
});

it.each([
  ['ended at midnight', '2026-03-09:0000'],
  ['long over', '2026-01-06:0080'],
  ['past days', '2026-02-09:1440'],
  ['ended series', '2026-02-16:0600'],
  ['split series', '2026-01-26:0600'],
  ['deleted once', '2026-03-20:0000'],
])('orders "%s" by its end', (id, key) => {
  const item = events.find((other) => other.id === id) ?? event();
  expect(manageStatus(item, events, today, zone)).toEqual({ group: 'ended', key });
});

it('takes a reminder whose event is gone as over', () => {
  const lost = reminder({ date: '2026-05-01', linkedEventId: 'gone' });
  expect(manageStatus(lost, [lost], today, zone)).toEqual({ group: 'ended', key: '2026-05-01:0000' });
});

it.each([
  ['2026-03-09', '2026-03-09'],
  ['2026-02-01', '2026-02-28'],
  ['2026-03-10', '2026-03-31'],
  ['2026-03-10', ''],
  ['', '2026-02-20'],
])('finds what is shown from "%s" to "%s"', (from, to) => {
  const first = from || addDays(to, -365);
  const length = from && to ? 31 : 366;
  const walked = days(first, length).filter((day) => !to || day <= to);
  const expected = events.filter(({ id }) => walked.some((day) => shownOn(id, day).length > 0));
  expect([...(occurrenceIdsBetween(events, { from, to }, zone) ?? [])]).toEqual(expected.map(({ id }) => id));
});
