import { expect, it } from 'vitest';
import { assistantRecurrenceSchema, assistantScheduleRecordSchema } from '.';
import { item, messages, problems } from './testRecords';

const day = { missing: 'skip', ambiguous: 'earlier' };
const times = [{ id: 'morning', startMinute: 540, duration: 30 }];
const pattern = (id: string, frequency: string, rest: object = {}) => ({
  id,
  recurrence: { frequency, ...rest },
  times,
});

it.each([
  ['a category key set to null', { categoryId: null }],
  ['the 29th of February of a leap year', { date: '2028-02-29' }],
  ['sixteen reminders up to a week before', { reminders: Array(16).fill(10080) }],
  ['any reminders in a changed occurrence', { exceptions: { x: { patch: { reminders: [10081, -1] } } } }],
  ['exception keys of any form', { exceptions: { 'no date': { done: '2026-03-10T01:00:00.123456Z' } } }],
  ['a title of 200 UTF-16 units', { title: '字'.repeat(200) }],
  ['the longest duration', { duration: 527040 }],
])('accepts %s', (_, change) => {
  const record = { ...item, ...change };
  expect(assistantScheduleRecordSchema.parse(record)).toEqual(record);
});

it.each([
  ['a missing category key', { categoryId: undefined }, ['categoryId']],
  ['a missing rule', { repeat: undefined }, ['repeat']],
  ['keys it does not know', { kind: 'event', doneAt: null }, [': kind,doneAt']],
  ['seventeen reminders', { reminders: Array(17).fill(0) }, ['reminders']],
  ['a reminder over a week before', { reminders: [0, 10081] }, ['reminders.1']],
  ['part of a minute', { startMinute: 540.5 }, ['startMinute']],
  ['a minute after the day', { startMinute: 1440 }, ['startMinute']],
  ['no duration', { duration: 0 }, ['duration']],
  [
    'an instant with an offset',
    { exceptions: { x: { done: '2026-03-10T09:00:00+08:00' } } },
    ['exceptions.x.done'],
  ],
  ['an instant without seconds', { exceptions: { x: { done: '2026-03-10T09:00Z' } } }, ['exceptions.x.done']],
  ['keys deep inside', { exceptions: { x: { patch: { repeat: 1 } } } }, ['exceptions.x.patch: repeat']],
  ['keys of a rule', { repeat: { frequency: 'none', byday: 1 } }, ['repeat: byday']],
  ['an id longer than 160', { id: 'x'.repeat(161) }, ['id']],
  ['several at once', { id: '', title: null, extra: 1 }, ['id', 'title', ': extra']],
])('refuses %s', (_, change, expected) => {
  expect(problems(assistantScheduleRecordSchema, { ...item, ...change })).toEqual(expected);
});

it.each(['2027-02-29', '2100-02-29', '2026-13-01', '2026-04-31', '2026-4-3'])('has no day %s', (date) => {
  expect(messages(assistantScheduleRecordSchema, { ...item, date })).toEqual(['Use a valid calendar date.']);
});

it('drops what a rule leaves open as null, in its patterns too', () => {
  expect(assistantRecurrenceSchema.parse({ frequency: 'daily', interval: null, until: null })).toEqual({
    frequency: 'daily',
  });
  const patterns = [pattern('a', 'weekly', { weekdays: [1], on: null })];
  const rule = assistantRecurrenceSchema.parse({ frequency: 'weekly', patterns, count: null });
  expect(rule).toEqual({ frequency: 'weekly', patterns: [pattern('a', 'weekly', { weekdays: [1] })] });
  expect(problems(assistantRecurrenceSchema, null)).toEqual(['']);
});

const shared = 'Use uniquely identified schedules and times, with one shared ending.';
const weekdayTimes = 'Weekday times must be unique and belong to selected weekly days.';
const at = (weekday: number) => ({ weekday, startMinute: 540, duration: 30 });

it.each([
  [
    { frequency: 'weekly', patterns: [pattern('a', 'weekly'), pattern('b', 'monthly')], until: '2026-12-31' },
    [],
  ],
  [{ frequency: 'weekly', patterns: [pattern('a', 'monthly')] }, [shared]],
  [{ frequency: 'weekly', patterns: [pattern('a', 'weekly'), pattern('a', 'weekly')] }, [shared]],
  [{ frequency: 'weekly', interval: 2, patterns: [pattern('a', 'weekly')] }, [shared]],
  [{ frequency: 'daily', patterns: [pattern('a', 'daily', { weekdays: [1] })] }, [shared]],
  [{ frequency: 'daily', patterns: [{ ...pattern('a', 'daily'), times: [...times, ...times] }] }, [shared]],
  [{ frequency: 'none', patterns: [pattern('a', 'none')] }, [shared]],
  [
    { frequency: 'none', until: '2026-12-31', count: 3 },
    ['Choose one repeat ending.', 'A one-time item has no repeat ending.'],
  ],
  [{ frequency: 'daily', weekdays: [1] }, ['Weekdays require weekly repetition.']],
  [{ frequency: 'yearly', on: { kind: 'dates', dates: [1] } }, ['Month dates require monthly repetition.']],
  [{ frequency: 'monthly', on: { kind: 'weekday', ordinal: -1, weekday: 2 } }, []],
  [{ frequency: 'weekly', weekdays: [1, 3], weekdayTimes: [at(1), at(3)], dstPolicy: day }, []],
  [{ frequency: 'weekly', weekdays: [1, 3], weekdayTimes: [at(5)] }, [weekdayTimes]],
  [{ frequency: 'weekly', weekdays: [1, 3], weekdayTimes: [at(1), at(1)] }, [weekdayTimes]],
  [{ frequency: 'weekly', weekdayTimes: [at(1)] }, [weekdayTimes]],
])('judges the rule %j', (rule, expected) => {
  expect(messages(assistantRecurrenceSchema, rule)).toEqual(expected);
});

it.each([
  [{ frequency: 'monthly', on: { kind: 'weekday', ordinal: 5, weekday: 2 } }, ['on.ordinal']],
  [{ frequency: 'monthly', on: { kind: 'dates', dates: [32], weekday: 2 } }, ['on.dates.0', 'on: weekday']],
  [{ frequency: 'monthly', on: { kind: 'easter' } }, ['on.kind']],
  [{ frequency: 'daily', count: 10001 }, ['count']],
  [{ frequency: 'daily', patterns: [pattern('a/b', 'daily')] }, ['patterns.0.id']],
  [
    { frequency: 'daily', patterns: [pattern('a', 'daily', { until: '2026-12-31' })] },
    ['patterns.0.recurrence: until'],
  ],
  [
    { frequency: 'daily', windowEnd: { date: '2026-02-30', keys: [''] } },
    ['windowEnd.date', 'windowEnd.keys.0'],
  ],
])('refuses the rule %j', (rule, expected) => {
  expect(problems(assistantRecurrenceSchema, rule)).toEqual(expected);
});
