import { validateRepeat } from '../rules/repeatRules';
import { scheduleRepeat } from '../rules/schedulePatterns';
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
