import {
  type DateKey,
  type EditScope,
  firstInstance,
  hasSeveralSlots,
  type Occurrence,
  type OccurrenceKey,
  type RepeatRule,
  repeatInstancesOn,
  type ScheduleConflict,
  type ScheduleItem,
  type SchedulePattern,
  scheduleConflicts,
  shownSeries,
  type TimeSlot,
  type Timing,
} from '@/core';
import { relativeReminderTime } from '../linked/relativeReminderTime';
import { type EventDraft, type ItemSources, itemDraft } from './eventDraft';
import { editReach, type FormSubject } from './formSubject';

/** The repeating time that an occurrence comes from. */
export function slotOf(
  item: Pick<ScheduleItem, 'repeat'> | null | undefined,
  { patternId, slotId }: Pick<Occurrence, 'patternId' | 'slotId'>,
): { pattern: SchedulePattern; slot: TimeSlot } | null {
  const pattern = item?.repeat.patterns?.find(({ id }) => id === patternId);
  const slot = pattern?.times.find(({ id }) => id === slotId);
  return pattern && slot ? { pattern, slot } : null;
}

/** The scopes that the form offers for its target, in their order. */
export function offeredScopes({ target, stored }: FormSubject, allDay: boolean): EditScope[] {
  const hasSlot =
    Boolean(target?.patternId) && target?.itemType === 'event' && !allDay && hasSeveralSlots(stored);
  return hasSlot ? ['occurrence', 'following', 'slot', 'series'] : ['occurrence', 'following', 'series'];
}

/** The time that the series gives to the target, whatever this occurrence was moved to. */
function seriesTiming(target: Occurrence, stored: ScheduleItem): Timing {
  if (!target.linkedEventId) return slotOf(stored, target)?.slot ?? stored;
  // With an offset, a linked reminder's time depends on the event's occurrence.
  return target.reminderOffsetMinutes === undefined ? stored : target;
}

/** A series of reminders as it begins: since a reminder was stored, its event may have got another first time. */
function wholeSeries(stored: ScheduleItem, event: ScheduleItem | null): ScheduleItem {
  const { reminderOffsetMinutes: offset } = stored;
  const first = event && firstInstance(event);
  if (!first || offset === undefined) return stored;
  return { ...stored, ...relativeReminderTime(event.date, first.startMinute, offset) };
}

/** The record whose values a scope shows. */
function scopeBase(scope: EditScope, target: Occurrence, { stored, event }: FormSubject): ScheduleItem {
  if (!stored) return target;
  if (scope === 'series') return wholeSeries(stored, event);
  if (scope === 'following') {
    const { startMinute, duration } = seriesTiming(target, stored);
    return { ...target, startMinute, duration, allDay: stored.allDay, repeat: stored.repeat };
  }
  const found = scope === 'slot' ? slotOf(stored, target) : null;
  return found ? { ...stored, startMinute: found.slot.startMinute, duration: found.slot.duration } : target;
}

/** Whether a reminder still comes with one of the event's given occurrences of a day (any, without keys) or a later one. */
const isLeft =
  (date: DateKey, left?: readonly OccurrenceKey[]) =>
  ({ repeat: { windowEnd } }: ScheduleItem): boolean =>
    !windowEnd ||
    windowEnd.date > date ||
    (windowEnd.date === date && windowEnd.keys.some((key) => left?.includes(key) ?? true));

/** The draft anew, with the stored values that a scope edits. */
export function scopedDraft(target: Occurrence, scope: EditScope, sources: ItemSources): EventDraft {
  const { stored } = sources.subject;
  const item = scopeBase(scope, target, sources.subject);
  if (scope === 'occurrence') return itemDraft({ item, eventDate: target.actualDate, scope }, sources);
  // A linked reminder has its event's rule.
  if (scope === 'slot' || !stored || stored.linkedEventId) {
    return itemDraft(
      { item, eventDate: scope === 'following' ? target.actualDate : item.date, scope },
      sources,
    );
  }
  const key = scope === 'following' ? target.occurrenceKey : undefined;
  const { date, ...series } = shownSeries(stored, key);
  const eventDate = key ? target.actualDate : date;
  const draft = itemDraft({ item: { ...item, ...series }, eventDate, ruleDate: date, scope }, sources);
  const today = repeatInstancesOn(stored.date, stored.repeat, stored, date).map((each) => each.key);
  const left = key === undefined ? undefined : today.slice(today.indexOf(key));
  // A whole series can begin later than its date.
  const begin = (!key && firstInstance(stored)?.date) || date;
  return { ...draft, linkedReminders: draft.linkedReminders?.filter(isLeft(begin, left)) ?? null };
}

/** Where the changed repeating time would meet the item's other times. */
export function slotConflicts(draft: EventDraft, subject: FormSubject): readonly ScheduleConflict[] {
  const { target, stored } = subject;
  const found = target && slotOf(stored, target);
  if (!stored || !found || !editReach(subject, draft.scope).slot) return [];
  const { startMinute, duration } = draft;
  const repeat: RepeatRule = {
    ...stored.repeat,
    patterns: stored.repeat.patterns?.map((pattern) =>
      pattern === found.pattern
        ? {
            ...pattern,
            times: pattern.times.map((time) =>
              time === found.slot ? { ...time, startMinute, duration } : time,
            ),
          }
        : pattern,
    ),
  };
  return scheduleConflicts(stored.date, repeat);
}
