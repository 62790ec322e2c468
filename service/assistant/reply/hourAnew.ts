import type { RepeatRule, ScheduleItem, SchedulePattern, Timing } from '@/core';
import type { B2Change } from '@/data/schemas';
import { type Change, movedTo } from './movedTimes';
import { daysOf } from './weekdayRules';

/** The times of a series, each with the days of the week on which it comes. */
const timesOf = ({ repeat }: ScheduleItem) =>
  (repeat.patterns ?? []).flatMap((pattern) =>
    pattern.times.map((time) => ({ days: daysOf(pattern) ?? [], start: time.startMinute })),
  );

/**
 * "还是九点吧", after "以后周五的改到晚上八点", is about Fridays: a series with that hour in place of the one that waits to be saved.
 * Nothing where several hours do, or where other days have the same.
 */
export function withHourAnew(
  { beforeEvent, afterEvent }: B2Change,
  said: Change,
): { startMinute: number; repeat: RepeatRule } | undefined {
  if (!beforeEvent || !afterEvent) return undefined;
  const stored = timesOf(beforeEvent);
  const isStored = (days: readonly number[], start: number): boolean =>
    days.every((day) => stored.some((time) => time.start === start && time.days.includes(day)));
  const times = timesOf(afterEvent);
  const [hour, ...others] = new Set(
    times.flatMap(({ days, start }) => (isStored(days, start) ? [] : [start])),
  );
  const isShared = times.some(({ days, start }) => start === hour && isStored(days, start));
  if (hour === undefined || others.length > 0 || isShared) return undefined;
  const { startMinute: then } = movedTo({ date: afterEvent.date, startMinute: hour }, said);
  const changed = <T extends Timing>(time: T): T =>
    time.startMinute === hour ? { ...time, startMinute: then } : time;
  const patterns = afterEvent.repeat.patterns?.map(
    (pattern): SchedulePattern => ({ ...pattern, times: pattern.times.map(changed) }),
  );
  return {
    startMinute: afterEvent.startMinute === hour ? then : afterEvent.startMinute,
    repeat: { ...afterEvent.repeat, patterns },
  };
}
