import { describe, expect, it } from 'vitest';
import { addDays, dayDifference } from '../clock/dateKeys';
import { occurrencesForDate } from '../expansion/occurrences';
import { shiftOccurrenceKey } from '../rules/occurrenceKeys';
import { nextRepeatInstances } from '../rules/schedulePatterns';
import { event, frozen, reminder } from '../testItems';
import type { Occurrence, OccurrenceExceptions, Recurrence, RepeatRule, ScheduleItem } from '../types';
import { updateScheduleItem } from './edits';

const START = '2026-01-05';
const DAYS = 110;
const CASES = 40;

/** The same numbers at every run: a case that fails is named by its seed. */
const randomFrom = (seed: number) => {
  let state = seed * 2654435761;
  const below = (limit: number): number => {
    state = (Math.imul(state ^ (state >>> 15), 2246822519) + 3266489917) | 0;
    return (state >>> 8) % limit;
  };
  return { below, chance: (percent: number) => below(100) < percent };
};
type Random = ReturnType<typeof randomFrom>;

const randomRecurrence = ({ below }: Random, movable: boolean): Recurrence => {
  const interval = movable ? 1 : 1 + below(3);
  const weekdays = [0, 1, 2, 3, 4, 5, 6].filter((day) => day === 1 || below(3) === 0);
  switch (below(movable ? 2 : 4)) {
    case 0:
      return { frequency: 'daily', interval };
    case 1:
      return { frequency: 'weekly', interval, weekdays };
    case 2:
      return { frequency: 'monthly', interval: 1, on: { kind: 'dates', dates: [5, 1 + below(31)] } };
    default:
      return { frequency: 'monthly', interval: 1, on: { kind: 'weekday', ordinal: -1, weekday: below(7) } };
  }
};

const randomRule = (random: Random, movable: boolean): RepeatRule => {
  const { below } = random;
  const patterns = Array.from({ length: 1 + below(2) }, (_, index) => ({
    id: `p${index}`,
    recurrence: randomRecurrence(random, movable),
    times: Array.from({ length: 1 + below(3) }, (_slot, slot) => ({
      id: `t${slot}`,
      startMinute: slot * 400 + index * 60 + below(4) * 15,
      duration: 30 + index,
    })),
  }));
  const ending = [{}, { until: addDays(START, 40 + below(60)) }, { count: 5 + below(60) }][
    movable ? 0 : below(3)
  ];
  return {
    frequency: patterns[0]?.recurrence.frequency ?? 'daily',
    patterns,
    ...ending,
    allowOverlaps: true,
  };
};

/** Changes of some single occurrences; keys are those of an item `offset` days from the event. */
const randomChanges = ({ below, chance }: Random, keys: string[], offset: number): OccurrenceExceptions =>
  Object.fromEntries(
    keys
      .filter(() => chance(25))
      .map((eventKey) => {
        const key = shiftOccurrenceKey(eventKey, offset);
        const date = addDays(key.slice(-10), below(4) - 1);
        const done = '2026-01-05T01:00:00.000Z';
        return [
          key,
          [{ cancelled: true }, { done }, { patch: { date, startMinute: 60 + below(1200) } }][below(3)] ?? {},
        ];
      }),
  );

const randomSchedule = (random: Random, movable: boolean): { schedule: ScheduleItem[]; keys: string[] } => {
  const repeat = randomRule(random, movable);
  const keys = nextRepeatInstances(START, repeat, event(), START, 40).map(({ key }) => key);
  const linked = (id: string, values: Partial<ScheduleItem>): ScheduleItem => {
    const item = reminder({ id, title: id, linkedEventId: 'event', repeat, ...values });
    return { ...item, exceptions: randomChanges(random, keys, dayDifference(START, item.date)) };
  };
  const schedule = [
    event({ repeat, exceptions: randomChanges(random, keys, 0) }),
    linked('at a set time', { date: addDays(START, -1), startMinute: 1200 }),
    linked('some minutes before', {
      date: START,
      startMinute: 0,
      reminderOffsetMinutes: 15 * random.below(200),
    }),
    event({ id: 'other', title: '别的' }),
  ];
  return { schedule, keys };
};

const occurrences = (schedule: ScheduleItem[]): Occurrence[] =>
  Array.from({ length: DAYS }, (_, day) =>
    occurrencesForDate(schedule, addDays(START, day - 10), 'Asia/Shanghai'),
  )
    .flat()
    .filter(({ displayContinued }) => !displayContinued);

const shown = (schedule: ScheduleItem[]): string[] =>
  occurrences(schedule)
    .map(({ title, actualDate, startMinute, duration, doneAt }) =>
      [actualDate, startMinute, duration, title, doneAt].join(' '),
    )
    .sort();

/** What a form hands over: the values at the chosen occurrence, with the reminders placed around them. */
const edit = (schedule: ScheduleItem[], item: ScheduleItem, key: string, days: number): ScheduleItem[] => {
  const date = addDays(key.slice(-10), days);
  const linkedReminders = schedule
    .filter(({ linkedEventId }) => linkedEventId === item.id)
    .map((linked) => ({ ...linked, date: addDays(date, dayDifference(item.date, linked.date)) }));
  const revision = item.revision ?? 0;
  return updateScheduleItem(schedule, { ...item, date }, 'following', key, revision, linkedReminders);
};

describe('splitting random series', () => {
  it('moves no occurrence when nothing is changed, however often it is done', () => {
    let splits = 0;
    for (let seed = 1; seed <= CASES; seed += 1) {
      const random = randomFrom(seed);
      const { schedule, keys } = randomSchedule(random, false);
      const before = shown(schedule);
      let after = frozen(schedule);
      for (const eventKey of [0, 1, 2].map((part) => keys[part * 6 + random.below(6)])) {
        // The event or one of its reminders, whichever record has it from here on.
        const { title } = schedule[random.below(3)] ?? {};
        const item = after.filter((other) => other.title === title).at(-1);
        if (!item || !eventKey) continue;
        const parent = after.find(({ id }) => id === item.linkedEventId) ?? item;
        const key = shiftOccurrenceKey(eventKey, dayDifference(parent.date, item.date));
        if (parent.exceptions?.[eventKey]?.cancelled || item.exceptions?.[key]?.cancelled) continue;
        after = frozen(edit(after, item, key, 0));
        splits += 1;
      }
      expect(shown(after), `seed ${seed}`).toEqual(before);
    }
    expect(splits).toBeGreaterThan(CASES);
  });

  it('keeps every reminder at its distance when the rest of a series moves to other days', () => {
    /** Where the reminders of an event's occurrences from one date to another stand, seen from them. */
    const distances = (schedule: ScheduleItem[], eventId: string, from: string, to: string): string[] => {
      const all = occurrences(schedule);
      const parents = new Map(all.map((found) => [found.occurrenceId, found]));
      return all
        .filter(
          ({ linkedEventId, parentOccurrenceDate: date }) =>
            linkedEventId === eventId && date && date >= from && date < to,
        )
        .map(({ title, actualDate, startMinute, parentOccurrenceKey }) => {
          const parent = parents.get(`${eventId}:${parentOccurrenceKey}`);
          return [title, parent && dayDifference(parent.actualDate, actualDate), startMinute].join(' ');
        })
        .sort();
    };
    let moved = 0;
    for (let seed = 1; seed <= CASES; seed += 1) {
      const random = randomFrom(seed);
      const { schedule, keys } = randomSchedule(random, true);
      const [stored] = frozen(schedule);
      // The first time of its day, so that the whole day moves.
      const key = keys.find(
        (found, index) => index > 8 && found.slice(-10) > (keys[index - 1] ?? '').slice(-10),
      );
      if (!stored || !key || stored.exceptions?.[key]) continue;
      const days = 1 + random.below(3);
      const from = key.slice(-10);
      const after = edit(schedule, stored, key, days);
      const branchId = after.find(({ seriesRootId }) => seriesRootId === 'event')?.id ?? '';
      const before = distances(schedule, 'event', from, addDays(from, 30));
      expect(
        distances(after, branchId, addDays(from, days), addDays(from, 30 + days)),
        `seed ${seed}`,
      ).toEqual(before);
      moved += before.length;
    }
    expect(moved).toBeGreaterThan(10 * CASES);
  });
});
