import { monthOfDay, monthStart, weekdayOfDay } from '../clock/calendarMonths';
import { dayNumber } from '../clock/dateKeys';
import type { DateKey, MonthlyOn, Recurrence, RepeatRule } from '../types';

type Days = Pick<Recurrence, 'weekdays' | 'on'>;

const monthDate = (day: number): number => day - monthStart(monthOfDay(day)) + 1;

const isLastOfMonth = (day: number): boolean => monthOfDay(day + 7) !== monthOfDay(day);

const ordinals = [1, 2, 3, 4] as const;

/** Which of its month's Mondays, say, a day is. The last one can be told in two ways. */
const ordinalOf = (day: number, asLast: boolean): (typeof ordinals)[number] | -1 =>
  asLast && isLastOfMonth(day) ? -1 : (ordinals[Math.ceil(monthDate(day) / 7) - 1] ?? -1);

function onOtherDay(on: MonthlyOn, from: number, to: number): MonthlyOn | null {
  if (on.kind === 'dates') {
    const isOwn = on.dates.every((date) => date === monthDate(from));
    return isOwn ? { kind: 'dates', dates: [monthDate(to)] } : null;
  }
  const asLast = on.ordinal === -1;
  if (on.weekday !== weekdayOfDay(from) || on.ordinal !== ordinalOf(from, asLast)) return null;
  return { kind: 'weekday', ordinal: ordinalOf(to, asLast), weekday: weekdayOfDay(to) };
}

/** The days of a recurrence that has only the day of one date, moved to another date; null when it has other days. */
export function daysOnDate({ weekdays, on }: Recurrence, from: DateKey, to: DateKey): Days | null {
  const [before, after] = [dayNumber(from), dayNumber(to)];
  if (weekdays) {
    const isOwn = weekdays.every((weekday) => weekday === weekdayOfDay(before));
    return isOwn ? { weekdays: [weekdayOfDay(after)] } : null;
  }
  const moved = on && onOtherDay(on, before, after);
  if (on && !moved) return null;
  return moved ? { on: moved } : {};
}

/**
 * The rule of an item that moves from one date to another. While the rule falls only on the day of the item's own
 * date ("every Tuesday", begun on a Tuesday) it follows that date; any other says what is wanted, and stays.
 */
export function ruleOnDate(rule: RepeatRule, from: DateKey, to: DateKey): RepeatRule {
  // Times for single weekdays are a choice of their own.
  if (!rule.patterns) return rule.weekdayTimes ? rule : { ...rule, ...daysOnDate(rule, from, to) };
  const patterns = rule.patterns.flatMap((pattern) => {
    const days = daysOnDate(pattern.recurrence, from, to);
    return days ? { ...pattern, recurrence: { ...pattern.recurrence, ...days } } : [];
  });
  return patterns.length === rule.patterns.length ? { ...rule, patterns } : rule;
}
