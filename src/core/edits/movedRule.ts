import { addDays, dayDifference } from '../clock/dateKeys';
import { withoutWindow } from '../rules/occurrenceKeys';
import { validateRepeat } from '../rules/repeatRules';
import { repeatInstancesOn, scheduleRepeat } from '../rules/schedulePatterns';
import type { DateKey, MonthlyOn, Recurrence, RepeatRule, ScheduleItem, Weekday } from '../types';

/**
 * An edited item's rule in the form of the stored one. Stored changes of single occurrences are kept under keys
 * that name a time slot in one form and only a date in the other.
 */
export const ruleInFormOf = (stored: RepeatRule, edited: ScheduleItem): RepeatRule => {
  const { repeat, date } = edited;
  const converts = stored.patterns && !repeat.patterns && repeat.frequency !== 'none';
  return converts && validateRepeat(repeat, date) === null ? scheduleRepeat(repeat, date, edited) : repeat;
};

/**
 * The new rule of a series that began with a split. Its window names the occurrences of its first day, and new times of
 * that day must not be missing there; where the series before the split still has the morning, only later ones are taken.
 */
export const withFirstDay = (repeat: RepeatRule, stored: ScheduleItem, edited: ScheduleItem): RepeatRule => {
  if (!repeat.windowStart) return repeat;
  const { date, keys } = repeat.windowStart;
  const before = repeatInstancesOn(stored.date, withoutWindow(stored.repeat), stored, date);
  const own = before.filter(({ key }) => keys.includes(key));
  const from = own.length === before.length ? 0 : (own[0]?.startMinute ?? Number.POSITIVE_INFINITY);
  const known = new Set([...keys, ...before.map(({ key }) => key)]);
  const added = repeatInstancesOn(edited.date, withoutWindow(repeat), edited, date)
    .filter(({ key, startMinute }) => !known.has(key) && startMinute >= from)
    .map(({ key }) => key);
  return added.length > 0 ? { ...repeat, windowStart: { date, keys: [...keys, ...added] } } : repeat;
};

const sameDays = (a: Recurrence, b: Recurrence): boolean =>
  JSON.stringify([a.frequency, a.interval, a.weekdays, a.on]) ===
  JSON.stringify([b.frequency, b.interval, b.weekdays, b.on]);

const movedWeekday = (weekday: Weekday, days: number): Weekday => (((weekday + days) % 7) + 7) % 7;

const movedMonthDate = (date: number, days: number): number =>
  Number(addDays(`2000-01-${String(date).padStart(2, '0')}`, days).slice(-2));

const movedOn = (on: MonthlyOn, days: number): MonthlyOn =>
  on.kind === 'weekday'
    ? { ...on, weekday: movedWeekday(on.weekday, days) }
    : { ...on, dates: on.dates.map((date) => movedMonthDate(date, days)) };

/** Moves the days of a recurrence that the user left as it was stored; changed ones say what is wanted. */
const movedRecurrence = <T extends Recurrence & Pick<RepeatRule, 'weekdayTimes'>>(
  recurrence: T,
  stored: Recurrence,
  days: number,
): T => {
  if (!sameDays(recurrence, stored)) return recurrence;
  const { weekdays, weekdayTimes, on } = recurrence;
  return {
    ...recurrence,
    ...(weekdays && { weekdays: weekdays.map((weekday) => movedWeekday(weekday, days)) }),
    ...(weekdayTimes && {
      weekdayTimes: weekdayTimes.map((time) => ({ ...time, weekday: movedWeekday(time.weekday, days) })),
    }),
    ...(on && { on: movedOn(on, days) }),
  };
};

/** The new rule with its weekdays and month dates moved as far as its first occurrence was. */
export const movedRule = (rule: RepeatRule, stored: RepeatRule, from: DateKey, to: DateKey): RepeatRule => {
  const days = dayDifference(from, to);
  if (days === 0) return rule;
  const moved = movedRecurrence(rule, stored, days);
  if (!moved.patterns) return moved;
  return {
    ...moved,
    patterns: moved.patterns.map((pattern) => {
      const counterpart = stored.patterns?.find(({ id }) => id === pattern.id) ?? pattern;
      return { ...pattern, recurrence: movedRecurrence(pattern.recurrence, counterpart.recurrence, days) };
    }),
  };
};
