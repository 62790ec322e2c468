import {
  addDays,
  type DateKey,
  dayDifference,
  nextRepeatInstances,
  type Occurrence,
  type OccurrenceKey,
  occurrenceKeyDate,
  occurrencesForDate,
  type ScheduleItem,
  shiftOccurrenceKey,
  targetDefinition,
} from '@/core';
import type { CandidateOperation } from '@/data/schemas';

export { operationFromCandidate, targetDefinition } from '@/core';

type Schedule = readonly ScheduleItem[];

const OFFERED_INSTANCES = 8;

const occurrenceOn = (
  family: Schedule,
  item: ScheduleItem,
  key: OccurrenceKey,
  dates: readonly DateKey[],
): Occurrence | undefined => {
  for (const date of dates) {
    const found = occurrencesForDate(family, date, item.timeZone).find(
      ({ id, occurrenceKey }) => id === item.id && occurrenceKey === key,
    );
    if (found) return found;
  }
  return undefined;
};

/** When one occurrence of an event begins. */
interface EventStart {
  key: OccurrenceKey;
  date: DateKey;
  startMinute: number;
}

/** The reminder for one occurrence of its event, unless that was deleted. */
function reminderFor(
  family: Schedule,
  reminder: ScheduleItem,
  event: ScheduleItem,
  start: EventStart,
): Occurrence | undefined {
  const days = dayDifference(event.date, reminder.date);
  const key = shiftOccurrenceKey(start.key, days);
  const movedTo = reminder.exceptions?.[key]?.patch?.date;
  if (movedTo) return occurrenceOn(family, reminder, key, [movedTo]);
  const offset = reminder.reminderOffsetMinutes;
  if (offset === undefined) return occurrenceOn(family, reminder, key, [addDays(start.date, days)]);
  const due = addDays(start.date, Math.floor((start.startMinute - offset) / 1440));
  // A clock change in between can take it over midnight.
  return occurrenceOn(family, reminder, key, [due, addDays(due, -1), addDays(due, 1)]);
}

/**
 * How much of a repeating item can be chosen. A linked reminder comes at every time of its event, so it can't lose
 * one of them.
 */
export function targetScopes({ linkedEventId, repeat }: ScheduleItem): ('series' | 'occurrence' | 'slot')[] {
  const times = (repeat.patterns ?? []).flatMap((pattern) => pattern.times);
  return !linkedEventId && times.length > 1 ? ['series', 'occurrence', 'slot'] : ['series', 'occurrence'];
}

/** The next occurrences of a repeating item that a change can be aimed at. */
export function targetInstances(events: Schedule, item: ScheduleItem, from: DateKey): Occurrence[] {
  const event = events.find(({ id }) => id === item.linkedEventId);
  const owner = event ?? item;
  const family = event ? [event, item] : [item];
  const { date, repeat, exceptions } = owner;
  return nextRepeatInstances(date, repeat, owner, from, OFFERED_INSTANCES).flatMap(({ key }) => {
    const day = exceptions?.[key]?.patch?.date ?? occurrenceKeyDate(key);
    const found = occurrenceOn(family, owner, key, [day]);
    if (!found || !event) return found ?? [];
    return reminderFor(family, item, event, { key, date: day, startMinute: found.startMinute }) ?? [];
  });
}

/** A linked reminder before and after a change of its event; gone where one side is missing. */
export interface LinkedReminderEffect {
  id: string;
  before?: ScheduleItem;
  after?: ScheduleItem;
}

/** What a change of one occurrence does to the reminders for it. */
function occurrenceEffects(
  candidate: CandidateOperation,
  event: ScheduleItem,
  reminders: Schedule,
  before: Schedule,
  after: Schedule,
): LinkedReminderEffect[] {
  const startIn = (schedule: Schedule): EventStart => {
    const { date, startMinute } = targetDefinition(candidate, schedule);
    return { key: candidate.target?.occurrenceKey ?? '', date, startMinute };
  };
  const startBefore = startIn(before);
  let startAfter: EventStart | undefined;
  try {
    startAfter = startIn(after);
  } catch {
    // The change deletes the occurrence, and its reminders with it.
  }
  const sideOf = (schedule: Schedule, id: string, start: EventStart | undefined) => {
    const family = schedule.filter((item) => item.id === event.id || item.id === id);
    const reminder = family.find((item) => item.id === id);
    const found = start && reminder && reminderFor(family, reminder, event, start);
    return found && { ...found, date: found.actualDate };
  };
  return reminders.flatMap(({ id }) => {
    const sides = { before: sideOf(before, id, startBefore), after: sideOf(after, id, startAfter) };
    return sides.before || sides.after ? [{ id, ...sides }] : [];
  });
}

/** What a change of an event does to each of its linked reminders. */
export function linkedReminderEffects(
  candidate: CandidateOperation,
  before: Schedule,
  after: Schedule,
): LinkedReminderEffect[] {
  const { target } = candidate;
  const event = target && before.find(({ id }) => id === target.itemId);
  if (!event || event.itemType === 'reminder') return [];
  const reminders = before.filter(({ linkedEventId }) => linkedEventId === event.id);
  if (target.scope === 'occurrence') return occurrenceEffects(candidate, event, reminders, before, after);
  const stored = new Map(after.map((item) => [item.id, item]));
  return reminders.map((reminder) => ({
    id: reminder.id,
    before: reminder,
    after: stored.get(reminder.id),
  }));
}
