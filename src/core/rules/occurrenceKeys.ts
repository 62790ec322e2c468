import { addDays } from '../clock/dateKeys';
import type { DateKey, OccurrenceKey, RepeatRule } from '../types';

const DATE_LENGTH = 10;

/** The key of one time slot's occurrence on a date: "patternId/slotId/2026-03-09". */
export const scheduleKey = (patternId: string, slotId: string, date: DateKey): OccurrenceKey =>
  `${patternId}/${slotId}/${date}`;

export const occurrenceKeyDate = (key: OccurrenceKey): DateKey => key.slice(-DATE_LENGTH);

/** The key of the same slot some days later, or earlier for negative days. */
export const shiftOccurrenceKey = (key: OccurrenceKey, days: number): OccurrenceKey =>
  key.slice(0, -DATE_LENGTH) + addDays(occurrenceKeyDate(key), days);

/** Whether an occurrence belongs to the part of the series that splits have left to this rule. */
export function withinRepeatWindow(
  { windowStart, windowEnd }: Pick<RepeatRule, 'windowStart' | 'windowEnd'>,
  key: OccurrenceKey,
): boolean {
  const date = occurrenceKeyDate(key);
  if (
    windowStart &&
    (date < windowStart.date || (date === windowStart.date && !windowStart.keys.includes(key)))
  ) {
    return false;
  }
  return !windowEnd || date < windowEnd.date || (date === windowEnd.date && windowEnd.keys.includes(key));
}

/** The rule of the whole series, before any split. */
export function withoutWindow(rule: RepeatRule): RepeatRule {
  if (!rule.windowStart && !rule.windowEnd) return rule;
  const { windowStart: _start, windowEnd: _end, ...series } = rule;
  return series;
}

/** A rule with the window of another one. */
export function withWindowOf({ windowStart, windowEnd }: RepeatRule, rule: RepeatRule): RepeatRule {
  return {
    ...withoutWindow(rule),
    ...(windowStart && { windowStart }),
    ...(windowEnd && { windowEnd }),
  };
}
