import { expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import { event, reminder } from '@/core/testItems';
import { linkedScheduleOccurrence, scheduleReferenceOccurrence } from './occurrenceLookup';

const zone = 'Asia/Shanghai';
const weekly = event({ id: 'weekly', date: '2026-01-07', repeat: { frequency: 'weekly' } });

const ended = event({
  id: 'weekly',
  date: '2026-01-07',
  repeat: { frequency: 'weekly', until: '2026-02-10' },
});
const laterPart = event({
  id: 'part',
  seriesRootId: 'weekly',
  date: '2026-02-12',
  repeat: { frequency: 'weekly' },
});
const twoDaysBefore = reminder({ date: '2026-01-05', linkedEventId: 'weekly', reminderOffsetMinutes: 2880 });

it.each<[string, ScheduleItem[], string, string, string | undefined]>([
  ['the next one of an endless rule', [weekly], 'weekly', '2031-03-04', '2031-03-05'],
  ['the last one of a rule that has ended', [ended], 'weekly', '2030-01-01', '2026-02-04'],
  ['the first part of a split series', [ended, laterPart], 'weekly', '2026-02-01', '2026-02-04'],
  ['a later part of a split series', [ended, laterPart], 'weekly', '2026-02-05', '2026-02-12'],
  ['a reminder days before its event', [weekly, twoDaysBefore], 'reminder', '2026-01-13', '2026-01-19'],
  ['a one-off item of the past', [event()], 'event', '2026-06-01', '2026-01-05'],
  ['an item that is gone', [], 'event', '2026-06-01', undefined],
])('finds %s', (_name, schedule, id, from, date) => {
  expect(linkedScheduleOccurrence(schedule, id, from, zone)?.displayDate).toBe(date);
});

it('finds the occurrence of a key where it was moved, at its beginning', () => {
  const late = { ...weekly, startMinute: 1380, duration: 180 };
  const moved = { ...late, exceptions: { '2026-01-14': { patch: { date: '2026-02-20' } } } };
  const found = (schedule: ScheduleItem[], key: string) =>
    scheduleReferenceOccurrence(schedule, 'weekly', key, zone);
  expect(found([moved], '2026-01-14')).toMatchObject({ displayDate: '2026-02-20', displayContinued: false });
  expect(found([moved], '2026-01-21')).toMatchObject({ displayDate: '2026-01-21', displayContinued: false });
  expect(found([moved], '2026-01-15')).toBeNull();
});
