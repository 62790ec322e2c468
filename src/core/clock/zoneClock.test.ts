import { describe, expect, it } from 'vitest';
import { DAY_MINUTES, dayKey, dayNumber } from './dateKeys';
import { platformReading } from './platformClock';
import { clockMinutes, instantAt } from './zoneClock';

const HOUR = 3_600_000;

/** The instants around a day at which the platform's clock shows a minute of it. */
const platformInstants = (day: number, minute: number, zone: string): number[] => {
  const wall = (day * DAY_MINUTES + minute) * 60_000;
  const offsets = new Set(
    [-26, -13, 0, 13, 26].map((hours) => {
      const probe = wall + hours * HOUR;
      const clock = platformReading(probe, zone);
      return (dayNumber(clock.date) * DAY_MINUTES + clock.minute) * 60_000 - probe;
    }),
  );
  return [...offsets]
    .map((offset) => wall - offset)
    .filter((instant) => {
      const clock = platformReading(instant, zone);
      return clock.date === dayKey(day) && clock.minute === minute;
    })
    .sort((a, b) => a - b);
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
    ['Asia/Gaza', '2054-03-29'],
    ['Pacific/Apia', '2011-12-30'],
  ])('agree with the platform in %s around %s', (zone, date) => {
    const first = dayNumber(date) - 1;
    for (let quarter = 0; quarter < 3 * 96; quarter++) {
      const day = first + Math.floor(quarter / 96);
      const minute = (quarter % 96) * 15 + (quarter % 15);
      const instant = (day * DAY_MINUTES + minute) * 60_000;
      const clock = platformReading(instant, zone);
      expect(clockMinutes(instant, zone)).toBe(dayNumber(clock.date) * DAY_MINUTES + clock.minute);
      const instants = platformInstants(day, minute, zone);
      const found = [instantAt(day, minute, zone, 'earlier'), instantAt(day, minute, zone, 'later')];
      expect(found, `${dayKey(day)} ${minute}`).toEqual([instants[0] ?? null, instants.at(-1) ?? null]);
    }
  });
});
