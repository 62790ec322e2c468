import { expect, it } from 'vitest';
import { durationBetweenTimes, endMinute, overlaps, validateEvent } from './items';
import { event, reminder } from './testItems';
import { type CoreTextKey, calendarText } from './texts/calendarText';
import type { ScheduleItem } from './types';

const daily = { frequency: 'daily' as const };

it.each<[CoreTextKey, ScheduleItem]>([
  ['core.event.titleRequired', event({ title: '\u3000 ' })],
  ['core.event.titleTooLong', event({ title: 'x'.repeat(201) })],
  ['core.event.invalidDate', event({ date: '2026-02-30' })],
  ['core.event.invalidDate', event({ repeat: { ...daily, until: '2026-2-3' } })],
  [
    'core.event.allDayScheduleTime',
    event({
      allDay: true,
      startMinute: 0,
      duration: 1440,
      repeat: {
        ...daily,
        patterns: [{ id: 'a', recurrence: daily, times: [{ id: 't', startMinute: 0, duration: 90 }] }],
      },
    }),
  ],
  ['core.event.invalidDuration', event({ duration: 527_041 })],
  ['core.event.allDayWholeDays', reminder({ allDay: true, startMinute: 0, duration: 1 })],
  ['core.event.reminderNeedsTime', reminder({ allDay: true, startMinute: 0, duration: 1440 })],
  ['core.event.titleFromEventReminderOnly', event({ titleFromEvent: false })],
  ['core.event.alarmReminderOnly', event({ alarm: true })],
  ['core.event.invalidTimeZone', event({ timeZone: 'Mars/Base' })],
  ['core.event.reminderRange', event({ reminders: [10_081] })],
  ['core.event.reminderNoCategory', reminder({ categoryId: '' })],
  ['core.event.reminderSelfLink', reminder({ id: 'r', linkedEventId: 'r' })],
  ['core.event.linkReminderOnly', event({ reminderOffsetMinutes: 0 })],
])('refuses an item with %s', (key, item) => {
  expect(validateEvent(item)).toBe(calendarText(key));
});

it('accepts items at their limits', () => {
  const items = [
    event({ title: 'x'.repeat(200), duration: 527_040, reminders: [0, 10_080], timeZone: 'Asia/Shanghai' }),
    reminder({ colorId: '' }),
    reminder({ linkedEventId: 'e', date: '2026-03-10', repeat: { ...daily, until: '2026-03-09' } }),
  ];
  expect(items.map(validateEvent)).toEqual([null, null, null]);
});

it('checks the time slots of an event but not those that its reminders copy', () => {
  const repeat = {
    frequency: 'yearly' as const,
    patterns: [
      {
        id: 'a',
        recurrence: { frequency: 'yearly' as const },
        times: [{ id: 't', startMinute: 540, duration: 30 }],
      },
      {
        id: 'b',
        recurrence: { frequency: 'monthly' as const, on: { kind: 'dates' as const, dates: [9] } },
        times: [{ id: 't', startMinute: 540, duration: 30 }],
      },
    ],
  };
  expect(validateEvent(event({ date: '2026-03-10', repeat }))).toBeNull();
  expect(validateEvent(event({ date: '2026-03-09', repeat }))).toBe(
    calendarText('core.schedules.error.duplicate'),
  );
  expect(validateEvent(reminder({ date: '2026-03-09', linkedEventId: 'e', repeat }))).toBeNull();
});

it('measures clock ranges past midnight', () => {
  expect([durationBetweenTimes(600, 600), durationBetweenTimes(1380, 60), endMinute(1380, 120)]).toEqual([
    1440, 120, 60,
  ]);
  expect(() => durationBetweenTimes(600, 1440)).toThrow('Use times between 00:00 and 23:59.');
  expect(overlaps({ startMinute: 0, duration: 60 }, { startMinute: 60, duration: 60 })).toBe(false);
});
