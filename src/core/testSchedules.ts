import { addDays } from './clock/dateKeys';
import { occurrenceKeyDate, shiftOccurrenceKey } from './rules/occurrenceKeys';
import { nextRepeatInstances } from './rules/schedulePatterns';
import { type Random, randomFrom, randomPatternRule } from './rules/testRules';
import { event, frozen, reminder } from './testItems';
import type { DateKey, OccurrenceException, OccurrenceKey, RepeatRule, ScheduleItem } from './types';

/** Half of them fall in the hours in which clocks change. */
const randomMinute = ({ below, pick }: Random): number => pick(below(1440), below(210));

const randomException = (random: Random, key: OccurrenceKey): OccurrenceException => {
  const { below, pick } = random;
  const date = addDays(occurrenceKeyDate(key), below(12) - 5);
  return pick<OccurrenceException>(
    { cancelled: true },
    { done: '2026-03-09T01:00:00.000Z' },
    { patch: { date, startMinute: randomMinute(random), allDay: false } },
    { done: '2026-03-09T01:00:00.000Z', patch: { title: '改过', duration: 1 + below(3000), reminders: [] } },
    { patch: { date, startMinute: 0, duration: 2880, allDay: true } },
  );
};

const randomRule = (random: Random, start: DateKey): RepeatRule => {
  const { below, pick } = random;
  const weekdayTimes = [{ weekday: 1, startMinute: randomMinute(random), duration: pick(30, 4000) }];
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
function family(random: Random, id: string, start: DateKey, zones: (string | undefined)[]): ScheduleItem[] {
  const { below, pick } = random;
  const allDay = below(6) === 0;
  const series = randomRule(random, start);
  const timing = allDay
    ? { startMinute: 0, duration: 1440 * (1 + below(3)) }
    : { startMinute: randomMinute(random), duration: pick(1, 60, 700, 4000) };
  const keys = nextRepeatInstances(start, series, timing, start, 40).map(({ key }) => key);
  const repeat = { ...series, ...randomWindow(random, keys) };
  const timeZone = zones[below(zones.length)];
  const parent = event({
    id,
    date: start,
    allDay,
    repeat,
    ...timing,
    timeZone,
    reminders: pick([], [0, 30], [1440, 10080]),
  });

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
    linked('at', below(7) - 3, { startMinute: randomMinute(random) }),
    changed(
      { ...parent, id: `${parent.id}-alone`, itemType: 'reminder', allDay: false, duration: 1, alarm: true },
      0,
    ),
  ];
}

export interface RandomSchedule {
  items: ScheduleItem[];
  viewerZone: string;
}

/** A few items that begin in the weeks before a date, most of them on the clock of the given zone. */
export function randomSchedule(seed: number, zone: string, date: DateKey): RandomSchedule {
  const random = randomFrom(seed);
  const { below, pick } = random;
  const other = pick('Asia/Shanghai', 'America/New_York', 'Pacific/Kiritimati', 'Pacific/Pago_Pago');
  const start = () => addDays(date, -below(30));
  const items = ['a', 'b'].flatMap((id) => family(random, id, start(), [zone, zone, other, undefined]));
  return { items: frozen(items), viewerZone: pick(zone, zone, 'Asia/Shanghai') };
}
