import { createFakeReminderModule } from '@/platform/fakeReminderModule';
import { createMemoryNotifications } from '@/platform/memoryNotifications';
import { createDeviceAlarms } from '@/reminders/alarms/deviceAlarms';
import { createDelivery } from '@/reminders/delivery/delivery';
import type { Report } from './report';
import { benchSchedule, TODAY, VIEWER_ZONE } from './schedule';

/** What it takes to keep a phone's reminders in line with a schedule, held against parsing that schedule's JSON text. */
export function reminderBench(report: Report): void {
  const text = JSON.stringify(benchSchedule());
  const yardstick = (): unknown => JSON.parse(text);
  let items = benchSchedule();
  const now = Date.parse(`${TODAY}T02:00:00.000Z`);
  let scheduled = 0;
  const phone = createMemoryNotifications({
    permission: async () => 'granted',
    requestPermission: async () => 'granted',
    now: () => now,
  });
  // Counts what is handed to the phone, so the second figure can tell a needless scheduling.
  const schedule: typeof phone.schedule = async (request) => {
    scheduled++;
    await phone.schedule(request);
  };
  const alarms = createDeviceAlarms(createFakeReminderModule(undefined, () => now));
  const delivery = createDelivery({ ...phone, schedule }, alarms, () => now);
  const run = () => delivery.reconcileNotifications(items, VIEWER_ZONE);
  let edits = 0;

  report({
    name: 'the reminders after a change of one item',
    prepare: async () => {
      await run();
      // The first edit takes item 0, the second item 10; with 2,000 items it starts over after
      // 200.
      const changed = items[(edits++ * 10) % items.length]; // every tenth repeats
      items = items.map((item) => (item === changed ? { ...item, title: `第 ${edits} 次修改` } : item));
    },
    run,
    limit: 5,
    yardstick,
  });
  report({
    name: 'the reminders of an unchanged schedule',
    prepare: async () => {
      await run();
      // Reset last, since the run above may still schedule an edit left by the figure before.
      scheduled = 0;
    },
    run: async () => {
      await run();
      if (scheduled > 0) throw new Error(`${scheduled} reminders were scheduled again`);
    },
    limit: 5,
    yardstick,
  });
}
