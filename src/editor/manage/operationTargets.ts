import {
  type DateKey,
  dayDifference,
  firstInstance,
  followingBranchId,
  nextRepeatInstances,
  type Occurrence,
  type OccurrenceKey,
  occurrenceByKey,
  type ScheduleItem,
  shiftOccurrenceKey,
} from '@/core';
import type { CandidateOperation } from '@/data/schemas';
import { firstDay, ownerOf } from './itemLookup';

export { operationFromCandidate, targetDefinition } from '@/core';

type Schedule = readonly ScheduleItem[];

const OFFERED_INSTANCES = 8;

/** The item's occurrence for one of its event's, or of its own where it has no event; gone when that was deleted. */
function occurrenceFor(
  schedule: Schedule,
  itemId: string,
  event: ScheduleItem,
  eventKey: OccurrenceKey,
): Occurrence | undefined {
  const family = schedule.filter(({ id }) => id === event.id || id === itemId);
  const item = family.find(({ id }) => id === itemId);
  if (!item) return undefined;
  const key = shiftOccurrenceKey(eventKey, dayDifference(event.date, item.date));
  return occurrenceByKey(family, itemId, key, item.timeZone ?? '');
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
  const owner = events.find(({ id }) => id === item.linkedEventId) ?? item;
  return nextRepeatInstances(owner.date, owner.repeat, owner, from, OFFERED_INSTANCES).flatMap(
    ({ key }) => occurrenceFor(events, item.id, owner, key) ?? [],
  );
}

/** A linked reminder before and after a change of its event; gone where one side is missing. */
export interface LinkedReminderEffect {
  id: string;
  before?: ScheduleItem;
  after?: ScheduleItem;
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
  const { scope, occurrenceKey: key } = target;
  if (scope === 'occurrence' || scope === 'following') {
    const sideOf = (schedule: Schedule, id: string, of = event, at = key): ScheduleItem | undefined => {
      const found = at && occurrenceFor(schedule, id, of, at);
      return found ? { ...found, date: found.actualDate } : undefined;
    };
    // From the chosen occurrence on another item goes on with the event, and copies with its reminders.
    const branchId = followingBranchId(event.id, key);
    const branch = after.find(({ id }) => id === branchId);
    const fromHereOn = (id: string) =>
      branch && sideOf(after, followingBranchId(id, branchId + key), branch, firstInstance(branch)?.key);
    return reminders
      .map(({ id }) => ({
        id,
        before: sideOf(before, id),
        after: scope === 'occurrence' ? sideOf(after, id) : fromHereOn(id),
      }))
      .filter((effect) => effect.before || effect.after);
  }
  const sideOf = (schedule: Schedule, reminderId: string): ScheduleItem | undefined => {
    const reminder = schedule.find(({ id }) => id === reminderId);
    return reminder && { ...reminder, date: firstDay(reminder, ownerOf(reminder, schedule)) };
  };
  return reminders.map(({ id }) => ({ id, before: sideOf(before, id), after: sideOf(after, id) }));
}
