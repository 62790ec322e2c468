import {
  type ClockReading,
  DAY_MINUTES,
  dayDifference,
  type EditScope,
  eventEnd,
  hasSeveralSlots,
  type RepeatRule,
  rangeDuration,
  ruleOnNewDate,
  type Timing,
} from '@/core';
import type { AssistantScheduleRecord, B2Change } from '@/data/schemas';
import { changedProposalFields } from '../content/changedFields';

/** What of a new item can be corrected without its whole form. */
const NEW_ITEM_FIELDS = ['title', 'date', 'startMinute', 'duration', 'targetDate', 'count'];

/** The fields that are offered first: what the change sets, and what the user is asked to confirm. */
export function offeredFields(change: B2Change): ReadonlySet<string> {
  const { action, checks } = change;
  return action === 'create'
    ? new Set([...NEW_ITEM_FIELDS, ...checks.filter((check) => check === 'timeZone')])
    : new Set([...changedProposalFields(change), ...checks]);
}

/** When an event ends on its own clock; by the plain clock where that skips its start. */
export function itemEnd(item: AssistantScheduleRecord, zone: string): ClockReading {
  const { date, startMinute, duration, allDay, timeZone = zone } = item;
  try {
    return eventEnd(date, startMinute, duration, allDay, timeZone);
  } catch {
    return eventEnd(date, startMinute, duration, allDay);
  }
}

/** The event with another end; fails where that is no end for it. */
export function withEnd(
  item: AssistantScheduleRecord,
  end: ClockReading,
  zone: string,
): AssistantScheduleRecord {
  const { date, startMinute, allDay, timeZone = zone } = item;
  const duration = rangeDuration(date, startMinute, end.date, end.minute, allDay, timeZone);
  return { ...item, duration };
}

/** The rule with all its times moved by some minutes, and of another length where that has changed. */
function retimed(
  { patterns, weekdayTimes, ...rule }: RepeatRule,
  minutes: number,
  duration?: number,
): RepeatRule {
  const moved = <T extends Timing>(time: T): T => ({
    ...time,
    startMinute: time.startMinute + minutes,
    duration: duration ?? time.duration,
  });
  return {
    ...rule,
    ...(patterns && { patterns: patterns.map((each) => ({ ...each, times: each.times.map(moved) })) }),
    ...(weekdayTimes && { weekdayTimes: weekdayTimes.map(moved) }),
  };
}

/**
 * The item with corrected values. What decides when it really comes goes along: the days and times of its rule, or how
 * long before its event a reminder is due. `scope` is how much of a saved item the change reaches.
 */
export function corrected(
  item: AssistantScheduleRecord,
  values: Partial<AssistantScheduleRecord>,
  scope?: EditScope,
): AssistantScheduleRecord {
  const next = { ...item, ...values };
  if (item.titleFromEvent && next.title !== item.title) next.titleFromEvent = false;
  if (scope === 'occurrence' || scope === 'slot') return next;
  const minutes = next.startMinute - item.startMinute;
  if (item.linkedEventId === undefined) {
    const duration = next.duration === item.duration ? undefined : next.duration;
    next.repeat = retimed(ruleOnNewDate(item, next.date, false), minutes, duration);
  } else if (item.reminderOffsetMinutes !== undefined) {
    const later = dayDifference(item.date, next.date) * DAY_MINUTES + minutes;
    next.reminderOffsetMinutes = item.reminderOffsetMinutes - later;
    // After its event's start it has a time of its own. One time can't suit an event with several: that is refused.
    if (next.reminderOffsetMinutes < 0 && !hasSeveralSlots(next)) delete next.reminderOffsetMinutes;
  }
  return next;
}
