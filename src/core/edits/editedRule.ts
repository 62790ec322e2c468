import { withoutWindow } from '../rules/occurrenceKeys';
import { validateRepeat } from '../rules/repeatRules';
import { repeatInstancesOn, scheduleRepeat } from '../rules/schedulePatterns';
import type { RepeatRule, ScheduleItem } from '../types';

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
