import { addDays, dayDifference } from './dateKeys';
import { validateRepeat } from './repeatRules';
import { scheduleRepeat } from './schedulePatterns';
import type { DateKey, MonthlyOn, Recurrence, RepeatRule, ScheduleItem, Weekday } from './types';

/**
 * An edited item's rule in the form of the stored one. Stored changes of single occurrences are kept under keys
 * that name a time slot in one form and only a date in the other.
 */
export const ruleInFormOf = (stored: RepeatRule, edited: ScheduleItem): RepeatRule => {
  const { repeat, date } = edited;
  const converts = stored.patterns && !repeat.patterns && repeat.frequency !== 'none';
  return converts && validateRepeat(repeat, date) === null ? scheduleRepeat(repeat, date, edited) : repeat;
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
