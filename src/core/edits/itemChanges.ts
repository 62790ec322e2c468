import { validateEvent } from '../items';
import type { OccurrenceException, OccurrenceExceptions, ScheduleItem } from '../types';

/** The item one revision further. */
export const raised = (item: ScheduleItem): ScheduleItem => ({ ...item, revision: (item.revision ?? 0) + 1 });

/** An occurrence that was made an event by itself must not take over the alarm of a series of reminders. */
const withoutAlarm = (exception: OccurrenceException): OccurrenceException =>
  exception.patch?.itemType === 'event'
    ? { ...exception, patch: { ...exception.patch, alarm: false } }
    : exception;

export const withExceptions = (item: ScheduleItem, exceptions: OccurrenceExceptions): ScheduleItem => {
  const { exceptions: _, ...rest } = item;
  const entries = Object.entries(exceptions);
  if (entries.length === 0) return rest;
  const fitting = item.alarm
    ? Object.fromEntries(entries.map(([key, exception]) => [key, withoutAlarm(exception)]))
    : exceptions;
  return { ...rest, exceptions: fitting };
};

/** Changes of single occurrences are only given up when the user agreed to it. */
export const requireConsent = (dropped: number, consent: boolean): void => {
  if (dropped === 0 || consent) return;
  throw new Error(
    `${dropped} occurrence changes no longer match this repeat rule. Review them before saving.`,
  );
};

/** Throws the text of the first rule that an item breaks. */
export type RequireValid = (items: readonly ScheduleItem[]) => void;

/**
 * A check for one change or one run of changes: records that passed are not looked at again, so it must not
 * outlive the run in which they are sure to stay as they are.
 */
export const validityCheck = (): RequireValid => {
  const passed = new WeakSet<ScheduleItem>();
  return (items) => {
    for (const item of items) {
      if (passed.has(item)) continue;
      const problem = validateEvent(item);
      if (problem !== null) throw new Error(problem);
      passed.add(item);
    }
  };
};

/** What an edit tells beside the edited item. */
export interface EditDetails {
  /**
   * The user picked the date. An occurrence that was moved alone then takes its place among the others again; left
   * alone, it stays where it is.
   */
  datePicked?: boolean;
  /**
   * The user has seen the rule and the date as they are. What else was left as stored, like the days of a series that
   * moves, moves along.
   */
  isShown?: boolean;
  /** The days of the shown rule are the old ones moved with the date: they have to fall exactly as they did. */
  daysFollow?: boolean;
  requireValid?: RequireValid;
}
