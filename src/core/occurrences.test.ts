import { describe, expect, it } from 'vitest';
import { addDays } from './dateKeys';
import { occurrenceKeyDate, shiftOccurrenceKey } from './occurrenceKeys';
import { displayOccurrencesForDate, occurrencesForDate } from './occurrences';
import { nextRepeatInstances } from './schedulePatterns';
import { plainDisplay, plainOccurrences } from './testExpansion';
import { event, frozen, reminder } from './testItems';
import { type Random, randomFrom, randomPatternRule } from './testRules';
import type { DateKey, OccurrenceException, OccurrenceKey, RepeatRule, ScheduleItem } from './types';

/** Days on which a zone's clock changes: by an hour, half an hour, at midnight, by a whole day; and none at all. */
const clockChanges: [zone: string, date: DateKey][] = [
  ['America/New_York', '2026-03-08'],
  ['America/New_York', '2026-11-01'],
  ['Europe/London', '2026-03-29'],
  ['Europe/London', '2026-10-25'],
  ['Australia/Lord_Howe', '2026-04-05'],
  ['Australia/Lord_Howe', '2026-10-04'],
  ['Africa/Cairo', '2026-04-24'],
  ['America/Havana', '2026-03-08'],
  ['Asia/Beirut', '2026-03-29'],
  ['Pacific/Apia', '2011-12-30'],
  ['Asia/Shanghai', '2026-05-01'],
];
const otherZones = ['Asia/Shanghai', 'America/New_York', 'Pacific/Kiritimati', 'Pacific/Pago_Pago'];

const randomException = ({ below, pick }: Random, key: OccurrenceKey): OccurrenceException => {
  const date = addDays(occurrenceKeyDate(key), below(12) - 5);
  return pick<OccurrenceException>(
    { cancelled: true },
    { done: '2026-03-09T01:00:00.000Z' },
    { patch: { date, startMinute: below(1440), allDay: false } },
    { done: '2026-03-09T01:00:00.000Z', patch: { title: '改过', duration: 1 + below(3000), reminders: [] } },
    { patch: { date, startMinute: 0, duration: 2880, allDay: true } },
  );
};

const randomRule = (random: Random, start: DateKey): RepeatRule => {
  const { below, pick } = random;
  const weekdayTimes = [{ weekday: 1, startMinute: below(1440), duration: pick(30, 4000) }];
  return pick<RepeatRule>(
    { frequency: 'none' },
    { frequency: 'daily', interval: 1 + below(3) },
    { frequency: 'weekly', weekdays: [1, 4], weekdayTimes },
    randomPatternRule(random, start),
    randomPatternRule(random, start),
  );
};

/** The part of a series that splits may have left to an item. */
const randomWindow = ({ below, pick }: Random, keys: OccurrenceKey[]): Partial<RepeatRule> => {
  const boundary = (index: number) => {
    const date = occurrenceKeyDate(keys[index] ?? '');
    return { date, keys: keys.filter((key) => occurrenceKeyDate(key) === date).slice(below(2)) };
  };
  if (keys.length < 20) return {};
  return pick({}, {}, { windowStart: boundary(below(10)) }, { windowEnd: boundary(10 + below(10)) });
};

/** An event with two linked reminders, and a reminder of its own, all changed here and there. */
function randomItems(random: Random, start: DateKey, zones: (string | undefined)[]): ScheduleItem[] {
  const { below, pick } = random;
  const allDay = below(6) === 0;
  const series = randomRule(random, start);
  const timing = allDay
    ? { startMinute: 0, duration: 1440 * (1 + below(3)) }
    : { startMinute: below(1440), duration: pick(1, 60, 700, 4000) };
  const keys = nextRepeatInstances(start, series, timing, start, 40).map(({ key }) => key);
  const repeat = { ...series, ...randomWindow(random, keys) };
  const timeZone = zones[below(zones.length)];
  const parent = event({ id: `event-${below(1000)}`, date: start, allDay, repeat, ...timing, timeZone });

  const changed = (item: ScheduleItem, days: number): ScheduleItem => {
    const entries = keys
      .filter(() => below(5) === 0)
      .map((key) => [shiftOccurrenceKey(key, days), randomException(random, key)] as const);
    return entries.length > 0 ? { ...item, exceptions: Object.fromEntries(entries) } : item;
  };
  const linked = (id: string, days: number, values: Partial<ScheduleItem>): ScheduleItem =>
    changed(
      reminder({
        id: `${parent.id}-${id}`,
        linkedEventId: parent.id,
        date: addDays(start, days),
        duration: pick(1, 20, 600),
        repeat: { ...series, ...randomWindow(random, keys) },
        ...values,
      }),
      days,
    );
  return [
    linked('before', below(3) - 1, { reminderOffsetMinutes: below(10081), titleFromEvent: true }),
    changed(parent, 0),
    linked('at', below(7) - 3, { startMinute: below(1440) }),
    changed({ ...parent, id: `${parent.id}-alone`, itemType: 'reminder', allDay: false, duration: 1 }, 0),
  ];
}

describe('the expansion', () => {
  it.each(clockChanges)('equals the plain one around the clock change in %s on %s', (zone, date) => {
    for (let seed = 0; seed < 6; seed++) {
      const random = randomFrom(seed);
      const other = otherZones[random.below(otherZones.length)];
      const viewerZone = random.pick(zone, zone, 'Asia/Shanghai');
      const make = () =>
        randomItems(random, addDays(date, -random.below(30)), [zone, zone, other, undefined]);
      const items = frozen([...make(), ...make()]);
      for (let days = -2; days <= 3; days++) {
        const day = addDays(date, days);
        const context = `seed ${seed}, ${day}`;
        expect(occurrencesForDate(items, day, viewerZone), context).toEqual(
          plainOccurrences(items, day, viewerZone),
        );
        expect(occurrencesForDate(items, day, viewerZone, true), context).toEqual(
          plainOccurrences(items, day, viewerZone, true),
        );
        expect(displayOccurrencesForDate(items, day, viewerZone), context).toEqual(
          plainDisplay(items, day, viewerZone),
        );
      }
    }
  });
});
