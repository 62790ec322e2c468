import { describe, expect, it } from 'vitest';
import { addDays } from '../clock/dateKeys';
import { type CoreTextKey, calendarText } from '../texts/calendarText';
import type { MonthlyOn, RepeatRule } from '../types';
import {
  normalizeRepeat,
  repeatCount,
  repeatDates,
  repeatMatches,
  repeatOrdinal,
  repeatTiming,
  validateRepeat,
} from './repeatRules';
import { randomFrom, randomPatternRule, randomRecurrence } from './testRules';

const slot = { id: 't', startMinute: 540, duration: 60 };
const daily: RepeatRule = {
  frequency: 'daily',
  patterns: [
    { id: 'p', recurrence: { frequency: 'daily' }, times: [slot, { ...slot, id: 'u', startMinute: 900 }] },
  ],
};

describe('dates of a rule', () => {
  it.each<[string, string, RepeatRule, string[]]>([
    [
      'weeks run from Monday, also for the interval',
      '2024-01-07',
      { frequency: 'weekly', interval: 2, weekdays: [0, 1] },
      ['2024-01-07', '2024-01-15', '2024-01-21'],
    ],
    [
      'a month without the day is left out',
      '2024-01-31',
      { frequency: 'monthly' },
      ['2024-01-31', '2024-03-31', '2024-05-31'],
    ],
    [
      'the last Friday',
      '2024-01-01',
      { frequency: 'monthly', on: { kind: 'weekday', ordinal: -1, weekday: 5 } },
      ['2024-01-26', '2024-02-23', '2024-03-29'],
    ],
    ['leap days', '2024-02-29', { frequency: 'yearly' }, ['2024-02-29', '2028-02-29', '2032-02-29']],
    ['the end of the calendar', '9999-12-30', { frequency: 'daily' }, ['9999-12-30', '9999-12-31']],
    ['a count', '2024-01-01', { frequency: 'daily', count: 2 }, ['2024-01-01', '2024-01-02']],
    ['an end date', '2024-01-01', { frequency: 'weekly', until: '2024-01-14' }, ['2024-01-01', '2024-01-08']],
    ['one time', '2024-01-01', { frequency: 'none' }, ['2024-01-01']],
    ['several times a day', '2024-01-01', { ...daily, count: 3 }, ['2024-01-01', '2024-01-02']],
    ['an invalid rule', '2024-01-01', { frequency: 'daily', interval: 0 }, []],
  ])('%s', (_, start, rule, dates) => {
    expect(repeatDates(start, rule)).toEqual(dates);
  });

  it('are numbered one by one', () => {
    for (let seed = 0; seed < 60; seed++) {
      const rule = randomRecurrence(randomFrom(seed));
      const dates = repeatDates('2024-02-29', rule, undefined, 30);
      const positions = dates.map((date) => repeatOrdinal('2024-02-29', rule, date));
      expect(positions, JSON.stringify(rule)).toEqual(dates.map((_date, index) => index + 1));
      const last = dates[dates.length - 1] ?? '';
      expect(repeatCount('2024-02-29', { ...rule, until: last }), JSON.stringify(rule)).toBe(30);
      expect(repeatMatches('2024-02-29', { ...rule, count: 29 }, last)).toBe(false);
    }
  });

  it('counts every slot of a rule with patterns', () => {
    expect(repeatOrdinal('2024-01-01', daily, '2024-01-03')).toBe(5);
    expect(repeatOrdinal('2024-01-01', { ...daily, count: 4 }, '2024-01-03')).toBeNull();
    expect(repeatCount('2024-01-01', { ...daily, until: '2024-01-03' })).toBe(6);
    expect(repeatCount('2024-01-01', { ...daily, count: 5 })).toBe(5);
    expect(repeatCount('2024-01-01', daily)).toBeNull();
  });
});

describe('normalizeRepeat', () => {
  it('writes defaults out and drops what belongs to other frequencies', () => {
    const dates: MonthlyOn = { kind: 'dates', dates: [31, 1, 31] };
    expect(normalizeRepeat({ frequency: 'none', until: '2024-05-01' }, '2024-01-03')).toEqual({
      frequency: 'none',
    });
    expect(normalizeRepeat({ frequency: 'weekly', on: dates, count: 3 }, '2024-01-03')).toEqual({
      frequency: 'weekly',
      interval: 1,
      weekdays: [3],
      count: 3,
    });
    expect(normalizeRepeat({ frequency: 'monthly', on: dates, weekdays: [1] }, '2024-01-03')).toEqual({
      frequency: 'monthly',
      interval: 1,
      on: { kind: 'dates', dates: [1, 31] },
    });
    expect(normalizeRepeat({ ...daily, interval: 2, allowOverlaps: false }, '2024-01-03')).toEqual({
      frequency: 'daily',
      patterns: [{ ...daily.patterns?.[0], recurrence: { frequency: 'daily', interval: 1 } }],
      dstPolicy: { missing: 'skip', ambiguous: 'earlier' },
    });
  });

  it('changes nothing in a rule that has the form, whatever the rule means', () => {
    for (let seed = 0; seed < 40; seed++) {
      const rule = randomPatternRule(randomFrom(seed), '2024-01-31');
      const normalized = normalizeRepeat(rule, '2024-01-31');
      expect(normalizeRepeat(normalized, '2024-01-31')).toEqual(normalized);
      expect(repeatDates('2024-01-31', normalized)).toEqual(repeatDates('2024-01-31', rule));
    }
  });
});

describe('validateRepeat', () => {
  const window = (date: string, keys = [date]) => ({ date, keys });
  const time = { weekday: 1, startMinute: 540, duration: 60 };

  it.each<[CoreTextKey, RepeatRule]>([
    ['core.repeat.error.boundary', { frequency: 'daily', windowStart: window('2024-02-30') }],
    [
      'core.repeat.error.boundaryKeys',
      { frequency: 'daily', windowEnd: window('2024-02-20', ['2024-02-21']) },
    ],
    [
      'core.repeat.error.boundariesReversed',
      { frequency: 'daily', windowStart: window('2024-02-02'), windowEnd: window('2024-02-01') },
    ],
    ['core.repeat.error.intervalRange', { frequency: 'daily', interval: 1000 }],
    ['core.repeat.error.oneEnding', { frequency: 'none', until: '2024-02-01', count: 2 }],
    ['core.repeat.error.countRange', { frequency: 'none', count: 0 }],
    ['core.repeat.error.oneTimeEnding', { frequency: 'none', count: 5 }],
    ['core.repeat.error.invalidDate', { frequency: 'daily', until: '2024-2-1' }],
    ['core.repeat.error.endBeforeStart', { frequency: 'daily', until: '2023-12-31' }],
    ['core.repeat.error.oneTimeSchedules', { ...daily, frequency: 'none' }],
    ['core.repeat.error.weekday', { frequency: 'weekly', weekdays: [] }],
    ['core.repeat.error.weekday', { frequency: 'daily', weekdays: [1] }],
    ['core.repeat.error.monthDatesMonthly', { frequency: 'yearly', on: { kind: 'dates', dates: [1] } }],
    ['core.repeat.error.monthDate', { frequency: 'monthly', on: { kind: 'dates', dates: [32] } }],
    [
      'core.repeat.error.monthlyWeekday',
      { frequency: 'monthly', on: { kind: 'weekday', ordinal: 1, weekday: 7 } },
    ],
    ['core.repeat.error.weekdayTimes', { frequency: 'weekly', weekdays: [2], weekdayTimes: [time] }],
    ['core.repeat.error.weekdayTimes', { frequency: 'weekly', weekdayTimes: [time, time] }],
    ['core.repeat.error.weekdayTimes', { frequency: 'weekly', weekdayTimes: [{ ...time, duration: 0 }] }],
  ])('gives %s for %j', (key, rule) => {
    expect(validateRepeat(rule, '2024-01-01')).toBe(calendarText(key));
  });

  it('accepts rules that leave their day to the start date', () => {
    expect(validateRepeat({ frequency: 'monthly' }, '2024-01-31')).toBeNull();
    expect(validateRepeat({ frequency: 'weekly', weekdayTimes: [time] }, '2024-01-01')).toBeNull();
    expect(validateRepeat({ frequency: 'daily' }, '2024-01-32')).toBe(
      calendarText('core.repeat.error.invalidDate'),
    );
  });
});

describe('repeatTiming', () => {
  it('takes the time of the weekday, then the item’s', () => {
    const time = { weekday: 1, startMinute: 60, duration: 30 };
    const rule: RepeatRule = { frequency: 'weekly', weekdays: [1, 2], weekdayTimes: [time] };
    expect(repeatTiming(rule, '2024-01-01', slot)).toEqual({ startMinute: 60, duration: 30 });
    expect(repeatTiming(rule, addDays('2024-01-01', 1), slot)).toEqual({ startMinute: 540, duration: 60 });
  });
});
