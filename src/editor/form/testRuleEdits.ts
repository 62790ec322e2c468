import {
  addDays,
  type DateKey,
  nextRepeatInstances,
  type Recurrence,
  type RepeatRule,
  type SchedulePattern,
} from '@/core';
import { type AgendaReminder, type Appointment, endSeries, keyOf, placeOf } from '@/core/edits/testAgenda';
import type { Random } from '@/core/rules/testRules';
import { withEnding, withoutPattern, withPattern } from '../repeat/ruleDraft';

/** How far the agenda is written. */
export const END_OF_PAPER = '2027-01-31';

/** What a person does on the page of a repeat rule, and which of its patterns that touches. */
export interface PageEdit {
  name: string;
  rule: RepeatRule;
  /** Patterns with other days than before. */
  touched: string[];
}

/** Mostly days that fall on the given date, since others can't begin there. */
function recurrenceOn(date: DateKey, { below, pick }: Random): Recurrence {
  const day = new Date(`${date}T00:00Z`);
  const weekday = day.getUTCDay();
  const interval = pick(1, 1, 2, 3);
  return pick<Recurrence>(
    { frequency: 'daily', interval },
    { frequency: 'weekly', interval, weekdays: [weekday] },
    {
      frequency: 'weekly',
      interval,
      weekdays: [0, 1, 2, 3, 4, 5, 6].filter((each) => each === weekday || below(3) === 0),
    },
    { frequency: 'monthly', interval: 1, on: { kind: 'dates', dates: [day.getUTCDate()] } },
    { frequency: 'weekly', interval, weekdays: [below(7)] },
  );
}

const newMinute = ({ below }: Random): number => 4 + 10 * below(140);

export function pageEdit(rule: RepeatRule, date: DateKey, duration: number, random: Random): PageEdit {
  const { below, pick } = random;
  const patterns = rule.patterns ?? [];
  const pattern = patterns[below(patterns.length)];
  if (!pattern) return { name: 'nothing', rule, touched: [] };
  const { id } = pattern;
  const changed = (values: Partial<SchedulePattern>) => ({ ...pattern, ...values });
  const allowing = (next: RepeatRule): RepeatRule => ({ ...next, allowOverlaps: true });
  const edits: (() => PageEdit)[] = [
    () => {
      const recurrence = recurrenceOn(date, random);
      const next = allowing(withPattern(rule, changed({ recurrence })));
      const isNew = JSON.stringify(recurrence) !== JSON.stringify(pattern.recurrence);
      return { name: `${id} ${JSON.stringify(recurrence)}`, rule: next, touched: isNew ? [id] : [] };
    },
    () => {
      const recurrence = recurrenceOn(date, random);
      const times = [{ id: 'new', startMinute: newMinute(random), duration }];
      const added = { id: `q${newMinute(random)}`, recurrence, times };
      const name = `add ${added.id} ${JSON.stringify(recurrence)} ${times[0]?.startMinute}`;
      return { name, rule: allowing(withPattern(rule, added)), touched: [added.id] };
    },
    () => {
      const [time] = pattern.times;
      const times = pattern.times.map((each) =>
        each === time ? { ...each, startMinute: newMinute(random) } : each,
      );
      return { name: `retime ${id}`, rule: allowing(withPattern(rule, changed({ times }))), touched: [] };
    },
    () => {
      const ending = pick<Pick<RepeatRule, 'until' | 'count'>>(
        {},
        { until: addDays(date, below(60)) },
        { count: 1 + below(20) },
      );
      return { name: `end ${JSON.stringify(ending)}`, rule: withEnding(rule, ending), touched: [] };
    },
    () =>
      patterns.length > 1
        ? { name: `remove ${id}`, rule: withoutPattern(rule, id), touched: [id] }
        : { name: 'nothing', rule, touched: [] },
    () => ({ name: 'stop', rule: { frequency: 'none' }, touched: patterns.map((each) => each.id) }),
  ];
  return edits[below(edits.length)]?.() ?? { name: 'nothing', rule, touched: [] };
}

const patternOf = ({ slot }: Appointment): string => slot.split('/')[0] ?? '';

interface Rewriting {
  /** The appointments that the edit reaches, and the first of them. */
  series: Appointment[];
  chosen: Appointment;
  /** Times of the chosen day that belong to an earlier part of the series. */
  taken: ReadonlySet<string>;
  /** What the form showed when it was saved. */
  date: DateKey;
  rule: RepeatRule;
  touched: readonly string[];
  days: number;
  isPicked: boolean;
  isWhole: boolean;
  /** Whether an appointment comes before a later part of the series takes over. */
  isBeforeEnd: (each: Appointment, days: number) => boolean;
}

/** Of a rhythm over several days of a week, a move can take some into the next week. What the form shows is meant then. */
const isReadAnew = ({ recurrence }: SchedulePattern, { days }: Rewriting): boolean => {
  const { interval = 1, weekdays = [] } = recurrence;
  const weeks = weekdays.map((day) => Math.floor((((day + 6) % 7) - days) / 7));
  return interval > 1 && new Set(weeks).size > 1;
};

/** What the chosen appointment keeps of a place of its own. */
const keptOwn = ({ own }: Appointment, isPicked: boolean, isSameTime: boolean): Appointment['own'] =>
  isPicked ? {} : { date: own.date, ...(isSameTime && { startMinute: own.startMinute }) };

const movedBy =
  (days: number) =>
  (reminder: AgendaReminder): AgendaReminder =>
    reminder.own
      ? { ...reminder, own: { ...reminder.own, date: addDays(reminder.own.date, days) } }
      : reminder;

/**
 * Writes a series anew as the form shows it. Days that were not touched keep their rhythm, all others begin on the shown
 * date. Returns what is to stand in the agenda in place of the old appointments.
 */
export function rewritten(edit: Rewriting): Appointment[] {
  const { series, chosen, taken, date, rule, touched, days, isPicked, isWhole, isBeforeEnd } = edit;
  const patterns = rule.patterns ?? [];
  const anew = patterns.filter((each) => touched.includes(each.id) || isReadAnew(each, edit));
  const old = new Map(series.map((each) => [keyOf(each), each]));
  const inOrder = series
    .map((each) => ({ each, place: placeOf(each) }))
    .sort((a, b) => (a.place < b.place ? -1 : 1));
  const known = new Set(series.filter((each) => each.date === chosen.date).map(({ slot }) => slot));

  const left = series.filter((each) => {
    const pattern = patternOf(each);
    return patterns.some(({ id }) => id === pattern) && !anew.some(({ id }) => id === pattern);
  });

  const written = anew
    .flatMap((pattern) => {
      const only: RepeatRule = { frequency: pattern.recurrence.frequency, patterns: [pattern] };
      return nextRepeatInstances(date, only, chosen, date, 2000);
    })
    .map((instance): Appointment => {
      const { startMinute, duration } = instance;
      const slot = instance.key.slice(0, -11);
      const isMoved = !touched.includes(instance.patternId ?? '');
      const same = old.get(`${slot}/${addDays(instance.date, isMoved ? -days : 0)}`);
      if (same) {
        const isSameTime = same.startMinute === startMinute;
        const own = same === chosen && !isWhole ? keptOwn(same, isPicked, isSameTime) : same.own;
        const reminders = same.own.date ? same.reminders : same.reminders.map(movedBy(isMoved ? days : 0));
        return { ...same, own, reminders, date: instance.date, startMinute, duration };
      }
      const oldDate = addDays(instance.date, left.length > 0 ? -days : 0);
      const here = placeOf({ ...chosen, slot, date: oldDate, startMinute });
      const next = inOrder.findIndex(({ place: other }) => other > here);
      const like = inOrder.at(next < 0 ? -1 : Math.max(next - 1, 0))?.each ?? chosen;
      const blank = { own: {}, edited: false, done: undefined, gone: false };
      const reminders = like.reminders.map((each) => ({
        ...each,
        own: undefined,
        ownAlarm: undefined,
        gone: each.ended,
      }));
      return { ...like, ...blank, reminders, slot, date: instance.date, startMinute, duration };
    })
    .filter(
      (each) =>
        each.date < END_OF_PAPER &&
        isBeforeEnd(each, patterns.every(({ id }) => touched.includes(id)) ? 0 : days),
    );
  const first = written.find((each) => each.slot === chosen.slot && each.date === date) ?? chosen;
  const isHere = ({ slot, startMinute, date: day }: Appointment): boolean =>
    day !== date ||
    known.has(slot) ||
    (!taken.has(slot) && (taken.size === 0 || startMinute >= first.startMinute));

  const times = new Map<string, number>();
  for (const { id, times: slots } of patterns) {
    for (const slot of slots) times.set(`${id}/${slot.id}`, slot.startMinute);
  }
  for (const each of left) {
    if (each === chosen && !isWhole) {
      each.own = keptOwn(each, isPicked, each.startMinute === times.get(each.slot));
    }
    each.date = addDays(each.date, days);
    each.startMinute = times.get(each.slot) ?? each.startMinute;
    for (const { own } of each.reminders) if (own && !each.own.date) own.date = addDays(own.date, days);
  }
  const result = [...left, ...written.filter(isHere)];
  endSeries(result, rule);
  return result;
}
