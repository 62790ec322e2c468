import { expect, it } from 'vitest';
import { displayOccurrencesForDate, type Occurrence, type ScheduleItem, setDone } from '@/core';
import { event, reminder } from '@/core/testItems';
import type { ScheduleUpdate } from '@/data';
import { currentOccurrence } from './currentOccurrence';
import { changeOccurrence, snoozedItem, snoozedOccurrence } from './followUpWrites';

const zone = 'Asia/Shanghai';
const DONE = '2026-01-05T02:00:00.000Z';
const tomorrow = { date: '2026-01-06', startMinute: 540 };

const shown = (items: readonly ScheduleItem[], id: string, date = '2026-01-05'): Occurrence => {
  const found = displayOccurrencesForDate(items, date, zone).find((each) => each.id === id);
  if (!found) throw new Error('The item has no occurrence there.');
  return found;
};

/** A schedule that, like the app's, runs each update once to check it and once to save it. */
const scheduleOf = (...items: readonly ScheduleItem[]) => {
  const schedule = {
    items,
    setEvents: async (update: ScheduleUpdate) => {
      update(schedule.items);
      schedule.items = update(schedule.items);
    },
    snooze: (occurrence: Occurrence, to = tomorrow) =>
      changeOccurrence(schedule.setEvents, occurrence, zone, (item, key) => snoozedItem(item, key, to, zone)),
    markDone: (occurrence: Occurrence) =>
      changeOccurrence(schedule.setEvents, occurrence, zone, (item, key) => setDone(item, key, DONE)),
  };
  return schedule;
};

it('a one-time reminder that was put off is marked done where it is now', async () => {
  const schedule = scheduleOf(reminder());
  const opened = shown(schedule.items, 'reminder');
  const changed = await schedule.snooze(opened);
  expect(changed && snoozedOccurrence(changed, tomorrow, zone)).toMatchObject({ displayDate: '2026-01-06' });
  await schedule.markDone(opened);
  expect(shown(schedule.items, 'reminder', '2026-01-06').doneAt).toBe(DONE);
});

it('of a series only the one occurrence is put off, and it is no longer done', async () => {
  const schedule = scheduleOf(reminder({ repeat: { frequency: 'daily' } }));
  const opened = shown(schedule.items, 'reminder');
  await schedule.markDone(opened);
  const changed = await schedule.snooze(opened, { date: '2026-01-06', startMinute: 600 });
  const moved = changed && snoozedOccurrence(changed, tomorrow, zone);
  expect(moved).toMatchObject({ occurrenceKey: '2026-01-05', displayStartMinute: 600 });
  expect(moved?.doneAt).toBeUndefined();
  expect(displayOccurrencesForDate(schedule.items, '2026-01-06', zone)).toHaveLength(2);
});

it('puts off an item of another zone to the same instant on its own clock', async () => {
  const schedule = scheduleOf(reminder({ timeZone: 'Asia/Tokyo' }));
  await schedule.snooze(shown(schedule.items, 'reminder'), { date: '2026-01-05', startMinute: 1200 });
  expect(schedule.items).toMatchObject([{ date: '2026-01-05', startMinute: 1260 }]);
});

it('leaves the schedule alone when the occurrence is gone', async () => {
  const daily = reminder({ repeat: { frequency: 'daily' } });
  const opened = shown([daily], 'reminder');
  const cancelled = { ...daily, exceptions: { '2026-01-05': { cancelled: true } } };
  for (const items of [[], [cancelled]]) {
    const schedule = scheduleOf(...items);
    expect(await schedule.markDone(opened)).toBeNull();
    expect(schedule.items).toEqual(items);
  }
});

it('finds a linked reminder again after its event was moved', () => {
  const linked = reminder({ linkedEventId: 'event', reminderOffsetMinutes: 30, startMinute: 510 });
  const opened = shown([event(), linked], 'reminder');
  const moved = [event({ date: '2026-02-02' }), { ...linked, date: '2026-02-02' }];
  expect(currentOccurrence(moved, opened, zone)).toMatchObject({ displayDate: '2026-02-02' });
});
