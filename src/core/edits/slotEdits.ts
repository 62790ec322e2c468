import { dayKey } from '../clock/dateKeys';
import { withoutWindow } from '../rules/occurrenceKeys';
import { ruleCalendar } from '../rules/ruleCalendar';
import { linkedReminderRepeat, scheduleRepeat } from '../rules/schedulePatterns';
import type { DateKey, OccurrenceKey, RepeatRule, ScheduleItem, TimeSlot } from '../types';
import { type RequireValid, raised, withExceptions } from './itemChanges';
import { withoutFamily } from './itemFamily';

type Schedule = readonly ScheduleItem[];

/** The stored rule in pattern form with the repeating time that an occurrence key names; null when it's gone. */
const repeatingTime = (
  stored: ScheduleItem,
  key: OccurrenceKey,
): { rule: RepeatRule; patternId: string; slotId: string } | null => {
  const [patternId = '', slotId = ''] = key.split('/');
  const rule = scheduleRepeat(stored.repeat, stored.date, stored);
  const pattern = rule.patterns?.find(({ id }) => id === patternId);
  return pattern?.times.some(({ id }) => id === slotId) ? { rule, patternId, slotId } : null;
};

/** The rule with every pattern's times replaced, without patterns that have none left. */
const withTimes = (
  rule: RepeatRule,
  timesOf: (patternId: string, times: TimeSlot[]) => TimeSlot[],
): RepeatRule => {
  const patterns = (rule.patterns ?? [])
    .map((pattern) => ({ ...pattern, times: timesOf(pattern.id, pattern.times) }))
    .filter(({ times }) => times.length > 0);
  return { ...rule, frequency: patterns[0]?.recurrence.frequency ?? rule.frequency, patterns };
};

/**
 * The item with changed times. A counted series can end in the middle of a day: where a new time takes another place in the
 * order of that day, the series ends with the day instead, less the times that were beyond its count.
 */
const withSameEnd = (stored: ScheduleItem, before: RepeatRule, after: RepeatRule): ScheduleItem => {
  const { count, ...endless } = after;
  const { last, instancesOn } = ruleCalendar(stored.date, withoutWindow(before));
  const until = dayKey(last);
  const item = { ...stored, repeat: after };
  if (count === undefined || (after.windowEnd && after.windowEnd.date < until)) return item;
  const own = new Set(instancesOn(last).map(({ key }) => key));
  const counted = ruleCalendar(stored.date, withoutWindow(after)).instancesOn(last);
  if (counted.every(({ key }) => own.has(key))) return item;
  const repeat = { ...endless, until };
  const exceptions = { ...stored.exceptions };
  for (const { key } of ruleCalendar(stored.date, repeat).instancesOn(last)) {
    if (!own.has(key)) exceptions[key] = { cancelled: true };
  }
  return { ...stored, repeat, exceptions };
};

/** Changes one repeating time of an item: when it begins and how long it lasts. */
export const updateSlot = (
  schedule: Schedule,
  stored: ScheduleItem,
  edited: ScheduleItem,
  key: OccurrenceKey,
  requireValid: RequireValid,
): ScheduleItem[] => {
  const found = repeatingTime(stored, key);
  if (!found) throw new Error('This repeating time no longer exists. Reopen the event.');
  const { patternId, slotId } = found;
  const { allowOverlaps: _, ...rule } = withTimes(found.rule, (id, times) =>
    id === patternId
      ? times.map((time) =>
          time.id === slotId ? { ...time, startMinute: edited.startMinute, duration: edited.duration } : time,
        )
      : times,
  );
  const ended = withSameEnd(stored, found.rule, rule);
  const repeat = edited.repeat.allowOverlaps ? { ...ended.repeat, allowOverlaps: true } : ended.repeat;
  const after = raised({ ...ended, repeat });
  requireValid([after]);
  return schedule.map((item) => {
    if (item.id === stored.id) return after;
    if (item.linkedEventId !== stored.id) return item;
    return raised({ ...item, repeat: linkedReminderRepeat(item.repeat, repeat) });
  });
};

/** How many of a series' counted occurrences are left without one of its times: the others keep their dates. */
const countWithoutSlot = (date: DateKey, rule: RepeatRule, left: RepeatRule, prefix: string): number => {
  const { last, instancesOn } = ruleCalendar(date, withoutWindow(rule));
  const onLastDay = instancesOn(last).filter(({ key }) => !key.startsWith(prefix));
  return ruleCalendar(date, left).countUntil(last - 1) + onLastDay.length;
};

/** Deletes one repeating time of an item, and the item with the last one. */
export const deleteSlot = (schedule: Schedule, stored: ScheduleItem, key: OccurrenceKey): ScheduleItem[] => {
  const found = repeatingTime(stored, key);
  if (!found) throw new Error('This repeating time no longer exists.');
  const { rule, patternId, slotId } = found;
  const left = withTimes(rule, (id, times) =>
    id === patternId ? times.filter((time) => time.id !== slotId) : times,
  );
  const prefix = `${patternId}/${slotId}/`;
  const count = rule.count && countWithoutSlot(stored.date, rule, left, prefix);
  if (!left.patterns?.length || count === 0) return withoutFamily(schedule, stored);

  const repeat = count === undefined ? left : { ...left, count };
  const withoutSlot = (item: ScheduleItem, rule: RepeatRule): ScheduleItem => {
    const kept = Object.entries(item.exceptions ?? {}).filter(([ownKey]) => !ownKey.startsWith(prefix));
    return raised(withExceptions({ ...item, repeat: rule }, Object.fromEntries(kept)));
  };
  return schedule.map((item) => {
    if (item.id === stored.id) return withoutSlot(item, repeat);
    if (item.linkedEventId !== stored.id) return item;
    return withoutSlot(item, linkedReminderRepeat(item.repeat, repeat));
  });
};
