import type { SystemNotifications } from './notificationContract';

const DAY_MS = 86_400_000;

type Scheduler = Pick<SystemNotifications, 'scheduled' | 'schedule' | 'cancel'>;

/** Schedules listed notifications anew, until that has succeeded once. Those a day late would only confuse. */
export function createRevival({ scheduled, schedule, cancel }: Scheduler, now = Date.now) {
  let revived = false;
  return async (prefix: string): Promise<void> => {
    if (revived) return;
    const failures: unknown[] = [];
    for (const request of await scheduled()) {
      if (!request.id.startsWith(prefix)) continue;
      const late = now() - request.fireAt;
      try {
        if (late <= DAY_MS) await schedule(request);
        if (late >= 0) await cancel(request.id);
      } catch (error) {
        failures.push(error); // the others must ring all the same
      }
    }
    if (failures.length > 0) throw failures[0];
    revived = true;
  };
}
