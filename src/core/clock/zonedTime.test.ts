import { describe, expect, it } from 'vitest';
import type { ItemType } from '../types';
import {
  dateHeading,
  eventEnd,
  occupiedInterval,
  rangeDuration,
  wallTimeToInstant,
  zonedClock,
} from './zonedTime';

const NEW_YORK = 'America/New_York';

it.each([
  ['2024-03-09', 540, 'Asia/Shanghai', 'earlier', '2024-03-09T01:00:00Z'],
  ['2024-11-03', 90, NEW_YORK, 'earlier', '2024-11-03T05:30:00Z'],
  ['2024-11-03', 90, NEW_YORK, 'later', '2024-11-03T06:30:00Z'],
  ['2011-12-31', 0, 'Pacific/Apia', 'earlier', '2011-12-30T10:00:00Z'],
  ['2024-04-07', 105, 'Australia/Lord_Howe', 'later', '2024-04-06T15:15:00Z'],
] as const)('reads %s minute %i in %s (%s)', (date, minute, zone, choice, instant) => {
  expect(new Date(wallTimeToInstant(date, minute, zone, choice)).toISOString()).toBe(
    instant.replace('Z', '.000Z'),
  );
  expect(zonedClock(Date.parse(instant), zone)).toEqual({ date, minute });
});

it('keeps to the clock through the days around a change', () => {
  const change = Date.parse('2024-03-10T07:00:00Z');
  for (let hour = -100; hour < 100; hour++) {
    const instant = change + hour * 3_600_000;
    const wall = new Date(instant - (hour < 0 ? 5 : 4) * 3_600_000);
    const reading = { date: wall.toISOString().slice(0, 10), minute: wall.getUTCHours() * 60 };
    expect(wallTimeToInstant(reading.date, reading.minute, NEW_YORK)).toBe(instant);
    expect(zonedClock(instant + 59_999, NEW_YORK)).toEqual(reading);
  }
});

it('refuses a time that a clock change skips', () => {
  expect(() => wallTimeToInstant('2024-03-10', 150, NEW_YORK)).toThrow(
    'This local time does not exist because of daylight saving time.',
  );
});

it('ends items by the wall clock of their zone', () => {
  expect(eventEnd('2024-03-09', 0, 2880, true)).toEqual({ date: '2024-03-10', minute: 0 });
  expect(eventEnd('2024-03-09', 1380, 120, false)).toEqual({ date: '2024-03-10', minute: 60 });
  expect(eventEnd('2024-03-10', 60, 120, false, NEW_YORK)).toEqual({ date: '2024-03-10', minute: 240 });
});

it('measures a chosen range', () => {
  expect(rangeDuration('2024-03-10', 0, '2024-03-10', 240, false, NEW_YORK)).toBe(180);
  expect(rangeDuration('2024-03-10', 0, '2024-03-10', 240, false)).toBe(240);
  expect(rangeDuration('2024-03-10', 0, '2024-03-10', 0, true)).toBe(1440);
  for (const [end, minute] of [
    ['2024-03-10', 540],
    ['2025-03-12', 540],
  ] as const) {
    expect(() => rangeDuration('2024-03-10', 540, end, minute, false)).toThrow(
      'Choose an end after the start, within 366 days.',
    );
  }
});

describe('the occupied part of a day', () => {
  const late = {
    allDay: false,
    itemType: 'event' as ItemType,
    startMinute: 1380,
    duration: 120,
    repeat: { frequency: 'none' as const },
  };
  const on = (day: string, item = late) => {
    const interval = occupiedInterval(item, '2024-03-09', day, 'Asia/Shanghai');
    return interval && [interval.start, interval.end];
  };

  it('is cut at midnight', () => {
    expect(['2024-03-09', '2024-03-10', '2024-03-11'].map((day) => on(day))).toEqual([
      [1380, 1440],
      [0, 60],
      null,
    ]);
  });

  it('is nothing for reminders and all-day events', () => {
    expect([
      on('2024-03-09', { ...late, itemType: 'reminder' }),
      on('2024-03-09', { ...late, allDay: true }),
    ]).toEqual([null, null]);
  });
});

it('heads a date with its day and weekday', () => {
  expect(dateHeading('2024-03-09')).toEqual({ main: '3月9日', month: '周六' });
});
