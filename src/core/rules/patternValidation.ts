import { MAX_EVENT_DURATION } from '../clock/dateKeys';
import { calendarText } from '../texts/calendarText';
import type { DateKey, RepeatRule, SchedulePattern, TimeSlot, Timing } from '../types';
import { isInteger, type Problem, recurrenceProblem } from './recurrenceProblem';
import { scheduleConflicts } from './scheduleConflicts';

const idPattern = /^[A-Za-z0-9_-]{1,80}$/;
const recurrenceFields = ['frequency', 'interval', 'weekdays', 'on'];

const isList = (value: unknown, max: number): boolean =>
  Array.isArray(value) && value.length >= 1 && value.length <= max;

export const isValidTiming = ({ startMinute, duration }: Timing): boolean =>
  isInteger(startMinute, 0, 1439) && isInteger(duration, 1, MAX_EVENT_DURATION);

/** Whether the entry at an index has an id of its own, which no earlier entry has. */
const hasOwnId = (entries: readonly { id: string }[], index: number): boolean => {
  const id = entries[index]?.id;
  return (
    typeof id === 'string' && idPattern.test(id) && entries.findIndex((entry) => entry.id === id) === index
  );
};

function slotProblem(slot: TimeSlot, index: number, slots: readonly TimeSlot[]): Problem {
  if (!hasOwnId(slots, index)) return calendarText('core.schedules.error.timeIds');
  return isValidTiming(slot) ? null : calendarText('core.schedules.error.time');
}

function firstProblem<T>(
  entries: readonly T[],
  problemOf: (entry: T, index: number, entries: readonly T[]) => Problem,
): Problem {
  for (const [index, entry] of entries.entries()) {
    const problem = problemOf(entry, index, entries);
    if (problem !== null) return problem;
  }
  return null;
}

function patternProblem(
  start: DateKey,
  pattern: SchedulePattern,
  index: number,
  patterns: readonly SchedulePattern[],
): Problem {
  if (!hasOwnId(patterns, index)) return calendarText('core.schedules.error.scheduleIds');
  const { recurrence, times } = pattern;
  const hasOnlyDays =
    recurrence &&
    recurrence.frequency !== 'none' &&
    Object.entries(recurrence).every(
      ([name, value]) => value === undefined || recurrenceFields.includes(name),
    );
  if (!hasOnlyDays) return calendarText('core.schedules.error.scheduleRepeat');
  const problem = recurrenceProblem(recurrence, start);
  if (problem !== null) return problem;
  if (!isList(times, 32)) return calendarText('core.schedules.error.timeCount');
  return firstProblem(times, slotProblem);
}

function conflictProblem(start: DateKey, rule: RepeatRule): Problem {
  const kinds = new Set(scheduleConflicts(start, rule).map(({ kind }) => kind));
  if (kinds.has('duplicate')) return calendarText('core.schedules.error.duplicate');
  if (kinds.has('complex')) return calendarText('core.schedules.error.complex');
  if (kinds.has('overlap') && !rule.allowOverlaps) return calendarText('core.schedules.error.overlap');
  return null;
}

/**
 * The text of the first thing wrong with a pattern rule, or null. A linked reminder leaves the conflicts out:
 * its rule is its event's, and seen from the reminder's own date other days would seem to meet.
 */
export function validateSchedulePatterns(rule: RepeatRule, start: DateKey, checkConflicts = true): Problem {
  const { patterns = [], dstPolicy } = rule;
  if (!isList(patterns, 16)) return calendarText('core.schedules.error.count');
  const problem = firstProblem(patterns, (pattern, index) => patternProblem(start, pattern, index, patterns));
  if (problem !== null) return problem;
  const ownDays = [rule.weekdayTimes, rule.weekdays, rule.on, rule.interval];
  if (rule.frequency !== patterns[0]?.recurrence.frequency || ownDays.some((value) => value !== undefined)) {
    return calendarText('core.schedules.error.sharedEnding');
  }
  if (dstPolicy !== undefined) {
    const valid = dstPolicy?.missing === 'skip' && ['earlier', 'later'].includes(dstPolicy.ambiguous);
    if (!valid) return calendarText('core.schedules.error.dstPolicy');
  }
  return checkConflicts ? conflictProblem(start, rule) : null;
}
