import { describe, expect, it } from 'vitest';
import { day, event, reminder } from '@/core/testItems';
import { t } from '@/i18n';
import { openDatabaseFile } from '@/platform/sqlite.node';
import { firstLocalState } from '../repository/firstState';
import { createOlderDays } from './olderDays';
import { createOlderSchedule } from './olderSchedule';

const storage = (deviceItems: Record<string, string> = {}) => {
  const database = openDatabaseFile(':memory:');
  const open = () =>
    createOlderSchedule(
      async () => database,
      async (key) => deviceItems[key] ?? null,
    );
  return { database, open, schedule: open() };
};

const weekly = { frequency: 'weekly' as const, weekdays: [1] };
const items = [
  event({
    repeat: weekly,
    reminders: [30, 10, 10],
    timeZone: 'Asia/Shanghai',
    exceptions: {
      '2026-01-12': { cancelled: true },
      '2026-01-19': { done: '2026-01-19T01:00:00Z', patch: { note: '改' } },
    },
  }),
  event({ id: 'monthly', repeat: { frequency: 'monthly', on: { kind: 'dates', dates: [5] } }, note: '月度' }),
  reminder({ linkedEventId: 'event', reminderOffsetMinutes: 0, repeat: weekly }),
];

describe('the storage of older versions', () => {
  it('gives back the schedule that its tables hold', async () => {
    const { schedule, open } = storage();
    await schedule.saveScheduleToDatabase(items);
    const [weeklyEvent, monthlyEvent, linked] = await open().loadScheduleFromDatabase(() => []);
    expect(weeklyEvent).toMatchObject({ reminders: [30, 10], timeZone: 'Asia/Shanghai' });
    expect(Object.values(weeklyEvent?.exceptions ?? {})).toEqual([
      { cancelled: true },
      { patch: { note: '改' } },
    ]);
    expect(monthlyEvent).toMatchObject({ note: '月度', repeat: { frequency: 'monthly' } });
    expect(linked).toMatchObject({ linkedEventId: 'event', reminderOffsetMinutes: 0, reminders: [0] });

    const shorter = items.slice(1, 2);
    await schedule.saveScheduleToDatabase(shorter);
    expect(await schedule.loadScheduleFromDatabase(() => [])).toHaveLength(1);
  });

  it('reads tables of the first form, and writes them back once', async () => {
    const { schedule, database } = storage();
    await database.exec(`
      CREATE TABLE events(id TEXT PRIMARY KEY NOT NULL, title TEXT NOT NULL, location TEXT NOT NULL, date TEXT NOT NULL,
        start_minute INTEGER NOT NULL, duration INTEGER NOT NULL, item_type TEXT NOT NULL, category_id TEXT,
        all_day INTEGER NOT NULL, repeat_frequency TEXT NOT NULL, repeat_until TEXT, time_zone TEXT,
        duration_source TEXT, color_id TEXT, note TEXT, sort_order INTEGER NOT NULL);
      INSERT INTO events VALUES('old','晨会','','2026-01-05',540,30,'event',NULL,0,'daily','2026-01-09',NULL,NULL,NULL,NULL,0);`);
    const older = await schedule.readLegacyForSync();
    expect(older).toMatchObject({
      initialized: true,
      notificationsPending: true,
      categoriesInitialized: false,
    });
    expect(older.events).toMatchObject([{ id: 'old', repeat: { frequency: 'daily', until: '2026-01-09' } }]);
    await schedule.markNotificationsReconciled(older.events);
    expect(await schedule.readLegacyForSync()).toMatchObject({
      notificationsPending: false,
      events: older.events,
    });
  });

  it.each([
    [{}, false, 0],
    [{ 'wrenfold:m1:schedule:v1': '' }, true, 0],
    [{ 'wrenfold:m1:schedule:v1': JSON.stringify(items) }, true, 3],
  ])('finds the oldest form in the device keys %#', async (deviceItems, initialized, count) => {
    const older = await storage(deviceItems).schedule.readLegacyForSync();
    expect([older.initialized, older.events.length]).toEqual([initialized, count]);
  });

  it('makes the first state of all that was stored', async () => {
    const { schedule } = storage({
      'wrenfold:m1:schedule:v1': JSON.stringify(items),
      'wrenfold:categories:v1': JSON.stringify([{ id: 'a', name: '工作', colorId: 'teal' }]),
    });
    const daysDatabase = openDatabaseFile(':memory:');
    const days = createOlderDays(async () => daysDatabase);
    await days.commitDay({ before: null, after: day() });
    expect(await firstLocalState(schedule, days, () => 'device')).toMatchObject({
      revision: 0,
      initialized: { events: true, categories: true },
      events: { length: 3 },
      categories: [{ id: 'a', colorMode: 'fixed' }],
      days: [day()],
      outbox: [],
    });
  });

  it('fills no tables from a text that cannot be read, and tries again later', async () => {
    const { schedule, database } = storage({ 'wrenfold:m1:schedule:v1': '[{}]' });
    const load = () => schedule.loadScheduleFromDatabase(() => []);
    await expect(load()).rejects.toThrow('Invalid saved schedule.');
    await database.run('INSERT INTO schedule_state VALUES(1,?)', [JSON.stringify(items)]);
    expect(await load()).toHaveLength(3);
  });

  it('sets aside what cannot be read, so that the rest starts', async () => {
    const { schedule, database } = storage({
      'wrenfold:categories:v1': JSON.stringify([{ id: 'a', name: '工作', colorId: 'teal' }, { id: 'b' }]),
    });
    await schedule.saveScheduleToDatabase(items);
    await database.exec(`
      UPDATE events SET repeat_json='{' WHERE id='monthly';
      INSERT INTO assistant_executions VALUES('broken','{');`);
    const daysDatabase = openDatabaseFile(':memory:');
    const days = createOlderDays(async () => daysDatabase);
    await days.commitDay({ before: null, after: day() });
    await daysDatabase.run('UPDATE days_state SET payload=?', [JSON.stringify([day(), { id: 'bad' }])]);

    const state = await firstLocalState(schedule, days, () => 'device');
    expect([state.events, state.categories, state.days].map((list) => list.map(({ id }) => id))).toEqual([
      ['event', 'reminder'],
      ['a'],
      ['day'],
    ]);
    expect(state.unreadable).toMatchObject([
      { area: 'event', id: 'monthly', value: { title: event().title, repeat: '{' } },
      { area: 'receipt', id: null, value: '{' },
      { area: 'category', id: 'b' },
      { area: 'day', id: 'bad' },
    ]);
  });

  it('applies a plan once', async () => {
    const { schedule } = storage();
    const plan = {
      executionId: 'execution',
      planId: 'plan',
      version: 1,
      operations: [{ id: 'add', action: 'create' as const, after: event({ id: 'new' }) }],
      expected: [],
    };
    await expect(schedule.executeSchedulePlan(plan)).rejects.toThrow(t('data.schedule.loadBeforePlan'));
    await schedule.saveScheduleToDatabase(items);
    expect((await schedule.executeSchedulePlan(plan)).events).toHaveLength(4);
    expect(await schedule.executeSchedulePlan(plan)).toMatchObject({ replayed: true, events: { length: 4 } });
    expect((await schedule.readLegacyForSync()).receipts).toHaveLength(1);
    await expect(schedule.saveScheduleToDatabase([], items)).rejects.toMatchObject({ stale: true });
  });
});
