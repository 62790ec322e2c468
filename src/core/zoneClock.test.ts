import { describe, expect, it } from 'vitest';
import { dayKey, dayNumber } from './dateKeys';
import type { AmbiguousChoice } from './types';
import { clockMinutes, DAY_MINUTES, instantAt } from './zoneClock';
import { wallTimeToInstant, zonedClock } from './zonedTime';

const platformInstant = (day: number, minute: number, zone: string, choice: AmbiguousChoice) => {
  try {
    return wallTimeToInstant(dayKey(day), minute, zone, choice);
  } catch {
    return null;
  }
};

describe('zone clocks', () => {
  it.each([
    ['Asia/Shanghai', '2026-03-08'],
    ['America/New_York', '2026-03-08'],
    ['America/New_York', '2026-11-01'],
    ['Europe/London', '2026-10-25'],
    ['Australia/Lord_Howe', '2026-04-05'],
    ['Africa/Cairo', '2026-04-24'],
    ['America/Havana', '2026-11-01'],
    ['Africa/Casablanca', '2026-03-22'],
    ['Pacific/Apia', '2011-12-30'],
  ])('agree with the platform in %s around %s', (zone, date) => {
    const first = dayNumber(date) - 1;
    for (let quarter = 0; quarter < 3 * 96; quarter++) {
      const day = first + Math.floor(quarter / 96);
      const minute = (quarter % 96) * 15 + (quarter % 15);
      const instant = (day * DAY_MINUTES + minute) * 60_000;
      const clock = zonedClock(instant, zone);
      expect(clockMinutes(instant, zone)).toBe(dayNumber(clock.date) * DAY_MINUTES + clock.minute);
      for (const choice of ['earlier', 'later'] as const) {
        expect(instantAt(day, minute, zone, choice), `${dayKey(day)} ${minute} ${choice}`).toBe(
          platformInstant(day, minute, zone, choice),
        );
      }
    }
  });
});
