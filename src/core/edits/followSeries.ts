import type { OccurrenceException, ScheduleItem } from '../types';

const place = ['date', 'startMinute', 'duration'] as const;

const isSameKind = (a: Pick<ScheduleItem, 'itemType' | 'allDay'>, b: typeof a): boolean =>
  a.itemType === b.itemType && a.allDay === b.allDay;

/**
 * Takes a change of one occurrence through a change of its series; `before` and `after` hold what the series gives to
 * that occurrence. What was edited alone stays as it is, but for the day and the time that were left to the series: they
 * are stored with the change, and a renamed meeting must not miss the move of all others.
 */
export function followSeries(
  exception: OccurrenceException,
  before: ScheduleItem,
  after: ScheduleItem,
): OccurrenceException {
  const { patch } = exception;
  // When a linked reminder comes depends on its event.
  if (!patch || before.linkedEventId) return exception;
  const isSameThroughout = isSameKind(before, after) && isSameKind({ ...before, ...patch }, before);
  // The times of a whole day mean nothing to one with an hour; its date does.
  const left = (isSameThroughout ? place : place.slice(0, 1)).filter((name) => patch[name] === before[name]);
  if (left.every((name) => before[name] === after[name])) return exception;
  return {
    ...exception,
    patch: { ...patch, ...Object.fromEntries(left.map((name) => [name, after[name]])) },
  };
}
