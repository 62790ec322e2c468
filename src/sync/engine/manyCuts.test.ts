import { expect, it } from 'vitest';
import {
  addDays,
  formatMinute,
  nextRepeatInstances,
  occurrencesForDate,
  type ScheduleItem,
  updateScheduleItem,
} from '@/core';
import { event, reminder } from '@/core/testItems';
import { TestDevice } from '@/testing/sync/TestDevice';
import { openServiceInProcess } from '../../../service/inProcess';

const series = event({
  title: '护理',
  date: '2026-01-08',
  repeat: { frequency: 'weekly', interval: 1, weekdays: [4] },
  revision: 1,
});
const reminderBefore = (minutes: number, { id, date, repeat }: ScheduleItem): ScheduleItem =>
  reminder({
    id: `reminder ${id}`,
    date,
    startMinute: 540 - minutes,
    reminderOffsetMinutes: minutes,
    linkedEventId: id,
    repeat,
  });

const cutOn =
  (date: string) =>
  ([item = series, ...linked]: readonly ScheduleItem[]): ScheduleItem[] => {
    const key = nextRepeatInstances(item.date, item.repeat, item, date, 1)[0]?.key ?? '';
    const moved = linked.map((each) => ({ ...each, date }));
    const part = { ...item, date, title: date.slice(-2) };
    return updateScheduleItem([item, ...linked], part, 'following', key, item.revision ?? 0, moved);
  };
const remindEarlier = ([item = series, ...linked]: readonly ScheduleItem[]): ScheduleItem[] =>
  updateScheduleItem([item, ...linked], item, 'series', item.date, item.revision ?? 0, [
    reminderBefore(30, item),
  ]);

it.each([
  ['a new series', 'event'],
  ['one that was often cut', `event${'~1pa42h0~2024-01-08'.repeat(6)}`],
])('brings together what two phones do at once to %s', async (_, id) => {
  const service = openServiceInProcess();
  const user = service.signUp();
  const [one, two] = [new TestDevice(service), new TestDevice(service)];
  for (const phone of [one, two]) phone.signIn(user);
  await one.engine.sync();
  const item = { ...series, id };
  await one.repository.saveSchedule([item, reminderBefore(15, item)]);
  for (const phone of [one, two]) await phone.engine.sync();

  await one.repository.updateSchedule(cutOn('2026-01-22'));
  for (const edit of [remindEarlier, cutOn('2026-01-15')]) await two.repository.updateSchedule(edit);
  for (const phone of [one, two, one]) await phone.engine.sync();
  for (const { repository } of [one, two]) {
    const { events } = await repository.read();
    const shown = [0, 7, 14, 21].map((days) =>
      occurrencesForDate(events, addDays(series.date, days)).map(({ itemType, title, startMinute }) =>
        itemType === 'event' ? title : formatMinute(startMinute),
      ),
    );
    expect(shown).toEqual([
      ['08:30', '护理'],
      ['08:30', '15'],
      ['08:30', '22'],
      ['08:30', '22'],
    ]);
  }
  service.close();
});
