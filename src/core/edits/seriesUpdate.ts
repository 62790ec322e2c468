import { dayDifference } from '../clock/dateKeys';
import { shiftOccurrenceKey, withinRepeatWindow } from '../rules/occurrenceKeys';
import { normalizeRepeat } from '../rules/repeatRules';
import { nextRepeatInstances } from '../rules/schedulePatterns';
import type { OccurrenceExceptions, OccurrenceKey, RepeatRule, ScheduleItem } from '../types';
import { ruleInFormOf, withFirstDay } from './editedRule';
import { followSeries } from './followSeries';
import { type RequireValid, requireConsent, withExceptions } from './itemChanges';
import { invalidateParent, replaced, seriesValues, yieldsOccurrence } from './itemFamily';
import { daysMoved, movedUntil } from './movedSeries';
import { movedWindow } from './splitPoint';

type Schedule = readonly ScheduleItem[];

/**
 * The occurrences with changes of their own, the item's or its linked reminders', that the stored rule yields and
 * the edited one no longer does.
 */
export const conflictingExceptions = (
  stored: ScheduleItem,
  edited: ScheduleItem,
  linkedReminders: Schedule = [],
): OccurrenceKey[] => {
  // A linked reminder follows its event's rule, which an edit of the reminder leaves as it is.
  if (edited.linkedEventId && edited.linkedEventId === stored.linkedEventId) return [];
  const after = { ...edited, repeat: ruleInFormOf(stored.repeat, edited) };
  const changed = [stored, ...linkedReminders].flatMap((item) =>
    Object.keys(item.exceptions ?? {}).map((key) =>
      shiftOccurrenceKey(key, -dayDifference(stored.date, item.date)),
    ),
  );
  return [...new Set(changed)].filter(
    (key) => !yieldsOccurrence(after, key) && yieldsOccurrence(stored, key),
  );
};

/**
 * The linked reminders that a series leaves to a single event: one whose window doesn't hold the first occurrence was
 * deleted or replaced there, and would come back without that window.
 */
const remindersLeft = (stored: ScheduleItem, edited: ScheduleItem, linkedReminders: Schedule): Schedule => {
  if (edited.repeat.frequency !== 'none') return linkedReminders;
  const [first] = nextRepeatInstances(stored.date, stored.repeat, stored, stored.date, 1);
  return first
    ? linkedReminders.filter(({ repeat }) => withinRepeatWindow(repeat, first.key))
    : linkedReminders;
};

/**
 * The rule of an edited series, or of a reminder that follows it, with what splits have left to it. Where the edit moves
 * the series by some days, its ending and its window move along.
 */
const keptPart = (rule: RepeatRule, stored: ScheduleItem, edited: ScheduleItem, days: number): RepeatRule => {
  if (days === 0) return withFirstDay(rule, stored, edited);
  const { until } = stored.repeat;
  const moved = movedWindow(rule, days);
  return until !== undefined && until === rule.until
    ? { ...moved, until: movedUntil(stored, until, days) }
    : moved;
};

/** Changes an item as a whole. `linkedReminders` is the event's complete new list of them. */
export const updateSeries = (
  schedule: Schedule,
  stored: ScheduleItem,
  edited: ScheduleItem,
  linkedReminders: Schedule,
  dropConflicts: boolean,
  requireValid: RequireValid,
): ScheduleItem[] => {
  requireValid([edited]);
  const storedReminders = schedule.filter((item) => item.linkedEventId === stored.id);
  const conflicts = new Set(conflictingExceptions(stored, edited, storedReminders));
  requireConsent(conflicts.size, dropConflicts);

  /** Keeps what fits the new rule, when the item's days from its event change from `offset` by some days. */
  const kept = (
    before: ScheduleItem,
    after: ScheduleItem,
    offset: number,
    days: number,
  ): OccurrenceExceptions =>
    Object.fromEntries(
      Object.entries(before.exceptions ?? {}).flatMap(([key, exception]) => {
        if (conflicts.has(shiftOccurrenceKey(key, -offset))) return [];
        const newKey = shiftOccurrenceKey(key, days);
        return [[newKey, followSeries(exception, seriesValues(before, key), seriesValues(after, newKey))]];
      }),
    );

  // A linked reminder's keys are its event's, moved by its days from the event: they move when the reminder does.
  const moved =
    stored.linkedEventId && stored.linkedEventId === edited.linkedEventId
      ? dayDifference(stored.date, edited.date)
      : 0;
  const rule = normalizeRepeat(ruleInFormOf(stored.repeat, edited), edited.date);
  const days = stored.linkedEventId ? 0 : daysMoved(stored, { date: edited.date, repeat: rule });
  const repeat = stored.linkedEventId ? rule : keptPart(rule, stored, edited, days);
  const series = { ...edited, repeat, revision: (stored.revision ?? 0) + 1 };
  const after = withExceptions(series, kept(stored, series, 0, moved));
  const reminders = remindersLeft(stored, edited, linkedReminders).map((listed) => {
    const reminder = { ...listed, repeat: keptPart(listed.repeat, stored, edited, days) };
    const old = storedReminders.find(({ id }) => id === reminder.id);
    if (!old) return withExceptions({ ...reminder, revision: 1 }, {});
    const offset = dayDifference(stored.date, old.date);
    const exceptions = kept(old, reminder, offset, dayDifference(edited.date, reminder.date) - offset);
    return withExceptions({ ...reminder, revision: (old.revision ?? 0) + 1 }, exceptions);
  });

  const others = schedule.filter((item) => item.linkedEventId !== stored.id);
  const result = [...replaced(others, after), ...reminders];
  requireValid(result);
  return invalidateParent(result, stored);
};
