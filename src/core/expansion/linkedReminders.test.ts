import { describe, expect, it } from 'vitest';
import { event, reminder } from '../testItems';
import type { DateKey, ScheduleItem } from '../types';
import {
  instantReminderTiming,
  linkedOccurrencesForDate,
  type ReminderTime,
  reminderTiming,
} from './linkedReminders';
import { occurrencesForDate } from './occurrences';

const NEW_YORK = 'America/New_York';

describe('the time before a start', () => {
  it.each<[date: DateKey, startMinute: number, minutesBefore: number, expected: ReminderTime]>([
    ['2024-03-09', 30, 45, { date: '2024-03-08', startMinute: 1425 }],
    ['2024-03-09', 540, 10080, { date: '2024-03-02', startMinute: 540 }],
    ['2024-03-09', 540, 0, { date: '2024-03-09', startMinute: 540 }],
  ])('of %s at %i by %i minutes', (date, startMinute, minutesBefore, expected) => {
    expect(reminderTiming(date, startMinute, minutesBefore)).toEqual(expected);
    expect(instantReminderTiming(date, startMinute, minutesBefore)).toEqual(expected);
  });

  it('keeps its real distance where the clock changes', () => {
    expect(instantReminderTiming('2024-03-10', 210, 60, NEW_YORK)).toEqual({
      date: '2024-03-10',
      startMinute: 90,
      instant: Date.parse('2024-03-10T06:30:00Z'),
    });
    const later = instantReminderTiming('2024-11-03', 90, 0, NEW_YORK, 'later');
    expect(later.instant).toBe(Date.parse('2024-11-03T06:30:00Z'));
    expect(() => instantReminderTiming('2024-03-10', 150, 60, NEW_YORK)).toThrow(
      'This local time does not exist because of daylight saving time.',
    );
  });
});

describe('a linked reminder', () => {
  const daily: ScheduleItem['repeat'] = {
    frequency: 'daily',
    patterns: [
      {
        id: 'legacy-0',
        recurrence: { frequency: 'daily', interval: 1 },
        times: [{ id: 'time-0', startMinute: 540, duration: 60 }],
      },
    ],
  };
  const key = (date: DateKey) => `legacy-0/time-0/${date}`;
  const meeting = (values: Partial<ScheduleItem> = {}) =>
    event({ date: '2024-03-01', repeat: daily, ...values });
  const linked = (values: Partial<ScheduleItem>) =>
    reminder({ linkedEventId: 'event', date: '2024-03-01', repeat: daily, ...values });
  const dayBefore = (values: Partial<ScheduleItem> = {}) =>
    linked({ date: '2024-02-29', startMinute: 1200, ...values });

  const on = (item: ScheduleItem, parent: ScheduleItem, date: DateKey) =>
    linkedOccurrencesForDate(item, parent, date, (eventDate) => occurrencesForDate([parent], eventDate));
  const starts = (item: ScheduleItem, parent: ScheduleItem, date: DateKey) =>
    on(item, parent, date).map(({ displayStartMinute }) => displayStartMinute);

  it("follows its event's occurrences by its own days and keys", () => {
    expect(on(dayBefore(), meeting(), '2024-03-08')).toMatchObject([
      {
        occurrenceKey: key('2024-03-08'),
        occurrenceId: `reminder:${key('2024-03-08')}`,
        occurrenceDate: '2024-03-08',
        parentOccurrenceKey: key('2024-03-09'),
        parentOccurrenceDate: '2024-03-09',
        displayStartMinute: 1200,
      },
    ]);
  });

  it('stands some minutes before, up to a week', () => {
    const early = event({ date: '2024-03-16', startMinute: 10 });
    expect(starts(linked({ date: '2024-03-16', reminderOffsetMinutes: 15 }), early, '2024-03-15')).toEqual([
      1435,
    ]);
    expect(starts(linked({ date: '2024-03-16', reminderOffsetMinutes: 10080 }), early, '2024-03-09')).toEqual(
      [10],
    );
  });

  it.each([
    [
      'its event is deleted',
      dayBefore(),
      meeting({ exceptions: { [key('2024-03-09')]: { cancelled: true } } }),
    ],
    [
      'it is deleted itself',
      dayBefore({ exceptions: { [key('2024-03-08')]: { cancelled: true } } }),
      meeting(),
    ],
    [
      'the event belongs to another part of the series',
      dayBefore({ repeat: { ...daily, windowEnd: { date: '2024-03-09', keys: [] } } }),
      meeting(),
    ],
  ])('is gone on a day where %s', (_, item, parent) => {
    expect(starts(item, parent, '2024-03-07')).toEqual([1200]);
    expect(starts(item, parent, '2024-03-08')).toEqual([]);
  });

  it('is found where it was moved, however far that is from its event', () => {
    const patch = { date: '2024-06-01', startMinute: 600, allDay: false };
    const moved = linked({
      reminderOffsetMinutes: 30,
      exceptions: { [key('2024-03-09')]: { patch } },
    });
    const [other, first] = on(moved, meeting({ timeZone: NEW_YORK }), '2024-06-01');
    expect(first).toMatchObject({ startMinute: 600, occurrenceKey: key('2024-03-09') });
    expect(first).not.toHaveProperty('startInstant');
    expect(other).toMatchObject({ startMinute: 510, startInstant: Date.parse('2024-06-01T12:30:00Z') });
  });

  it("takes its event's title unless it has one for the day", () => {
    const parent = meeting({ exceptions: { [key('2024-03-09')]: { patch: { title: '改期的例会' } } } });
    const item = linked({
      titleFromEvent: true,
      exceptions: { [key('2024-03-10')]: { patch: { title: '带上资料' } } },
    });
    const titles = ['2024-03-08', '2024-03-09', '2024-03-10'].map((date) => on(item, parent, date)[0]?.title);
    expect(titles).toEqual(['例会', '改期的例会', '带上资料']);
  });

  it('runs into the next day', () => {
    const night = linked({ startMinute: 1430, duration: 20 });
    expect(on(night, event({ date: '2024-03-01' }), '2024-03-02')).toMatchObject([
      { displayContinued: true, displayStartMinute: 0, displayDuration: 10 },
    ]);
  });
});
