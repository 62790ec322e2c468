import { notificationPlan, type ScheduleItem } from '@/core';
import type { StandingReminder } from '@/platform/reminderContract';

const FIRST_LIMIT = 60;
const DAY_MS = 86_400_000;
const SOON_MS = 5 * 60_000;

/** Every reminder of the schedule, alarm or not, that is due after one instant and not after another. */
function remindersBetween(
  events: readonly ScheduleItem[],
  after: number,
  until: number,
  zone: string,
): StandingReminder[] {
  for (let limit = FIRST_LIMIT; ; limit *= 4) {
    const { entries, omitted, coverageUntil } = notificationPlan(events, after, zone, limit);
    if (omitted > 0 && coverageUntil < until) continue;
    return entries.filter(({ fireAt }) => fireAt <= until).map(({ id, fireAt }) => ({ id, fireAt }));
  }
}

/** What is due now, or was lately, and neither deleted, moved nor done since: alarms may go on ringing for it. */
export const standingReminders = (
  events: readonly ScheduleItem[],
  now: number,
  zone: string,
): StandingReminder[] => remindersBetween(events, now - DAY_MS, now + SOON_MS, zone);

/** Whether a reminder is still meant to come at the time for which it was scheduled. */
export const stillStands = (
  events: readonly ScheduleItem[],
  { id, fireAt }: StandingReminder,
  zone: string,
): boolean => remindersBetween(events, fireAt - 1, fireAt, zone).some((reminder) => reminder.id === id);
