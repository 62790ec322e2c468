import { describe, expect, it } from 'vitest';
import { addDays, dayNumber } from '../clock/dateKeys';
import type { RepeatInstance, RepeatRule } from '../types';
import { repeatOrdinal } from './repeatRules';
import { ruleCalendar } from './ruleCalendar';
import { nextRepeatInstances, repeatInstancesOn, scheduleRepeat } from './schedulePatterns';
import { randomFrom, randomPatternRule, randomRecurrence } from './testRules';

const START = '2024-01-01';
const timing = { startMinute: 540, duration: 60 };
const twiceADay: RepeatRule = {
  frequency: 'daily',
  patterns: [
    {
      id: 'p',
      recurrence: { frequency: 'daily' },
      times: [
        { id: 'late', startMinute: 1200, duration: 30 },
        { id: 'early', startMinute: 480, duration: 30 },
      ],
    },
  ],
};
const keys = (instances: RepeatInstance[]): string[] => instances.map(({ key }) => key);

describe('scheduleRepeat', () => {
  it('makes one pattern for each time of day', () => {
    const monday = { weekday: 1, startMinute: 600, duration: 30 };
    const rule: RepeatRule = { frequency: 'weekly', weekdays: [3, 1, 0], weekdayTimes: [monday], count: 9 };
    expect(scheduleRepeat(rule, START, timing)).toEqual({
      frequency: 'weekly',
      patterns: [
        {
          id: 'legacy-0-3',
          recurrence: { frequency: 'weekly', interval: 1, weekdays: [0, 3] },
          times: [{ id: 'time-0', ...timing }],
        },
        {
          id: 'legacy-1',
          recurrence: { frequency: 'weekly', interval: 1, weekdays: [1] },
          times: [{ id: 'time-0', startMinute: 600, duration: 30 }],
        },
      ],
      count: 9,
      dstPolicy: { missing: 'skip', ambiguous: 'earlier' },
    });
    const alike = { ...rule, weekdayTimes: [{ weekday: 1, ...timing }] };
    expect(scheduleRepeat(alike, START, timing).patterns?.map(({ id }) => id)).toEqual(['legacy-0-1-3']);
  });

  it('keeps the dates and times of a simple rule', () => {
    for (let seed = 0; seed < 40; seed++) {
      const random = randomFrom(seed);
      const rule = { ...randomRecurrence(random), count: 1 + random.below(20) };
      const converted = scheduleRepeat(rule, START, timing);
      const times = (of: RepeatRule) =>
        nextRepeatInstances(START, of, timing, START, 30).map(({ date, startMinute }) => [date, startMinute]);
      expect(times(converted), JSON.stringify(rule)).toEqual(times(rule));
    }
  });
});

describe('instances of a rule', () => {
  it('spends a count from the earliest slot on', () => {
    const rule = { ...twiceADay, count: 5 };
    expect(keys(nextRepeatInstances(START, rule, timing, START, 9))).toEqual([
      'p/early/2024-01-01',
      'p/late/2024-01-01',
      'p/early/2024-01-02',
      'p/late/2024-01-02',
      'p/early/2024-01-03',
    ]);
  });

  it('has only the listed keys where a window begins or ends', () => {
    const rule: RepeatRule = {
      ...twiceADay,
      count: 7,
      windowStart: { date: '2024-01-02', keys: ['p/late/2024-01-02'] },
      windowEnd: { date: '2024-01-04', keys: ['p/early/2024-01-04'] },
    };
    expect(keys(nextRepeatInstances(START, rule, timing, START, 9))).toEqual([
      'p/late/2024-01-02',
      'p/early/2024-01-03',
      'p/late/2024-01-03',
      'p/early/2024-01-04',
    ]);
    const simple: RepeatRule = { frequency: 'daily', windowStart: { date: '2024-01-02', keys: [] } };
    expect(keys(nextRepeatInstances(START, simple, timing, START, 1))).toEqual(['2024-01-03']);
  });

  it('are the same day by day, in a range and from any date on', () => {
    for (let seed = 0; seed < 60; seed++) {
      const random = randomFrom(seed);
      const rule = randomPatternRule(random, START);
      const byDay = Array.from({ length: 800 }, (_, day) =>
        repeatInstancesOn(START, rule, timing, addDays(START, day)),
      ).flat();

      const calendar = ruleCalendar(START, rule);
      const [from, to] = [dayNumber(START), dayNumber(START) + 799];
      const inRange: RepeatInstance[] = [];
      for (let day = calendar.nextDay(from, to); day <= to; day = calendar.nextDay(day + 1, to)) {
        inRange.push(...calendar.instancesOn(day, timing));
      }
      expect(inRange, `seed ${seed}`).toEqual(byDay);

      const middle = byDay[random.below(byDay.length)]?.date ?? START;
      const later = byDay.filter(({ date }) => date >= middle).slice(0, 3);
      expect(nextRepeatInstances(START, rule, timing, middle).slice(0, later.length), `seed ${seed}`).toEqual(
        later,
      );
      expect(repeatOrdinal(START, rule, middle), `seed ${seed}`).toBe(
        byDay.findIndex(({ date }) => date === middle) + 1,
      );
    }
  });
});
