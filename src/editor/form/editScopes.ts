import {
  dayDifference,
  type EditScope,
  type Occurrence,
  type RepeatRule,
  type ScheduleConflict,
  type ScheduleItem,
  type SchedulePattern,
  scheduleConflicts,
  scheduleRepeat,
  type TimeSlot,
  type Timing,
} from '@/core';
import { type EventDraft, endsLater, linkedTo, movedReminders, settled } from './eventDraft';
import { editReach, type FormSubject } from './formSubject';

/** Whether an item's rule has several times of day, so that one of them can be meant. */
export const hasSeveralSlots = (item: Pick<ScheduleItem, 'repeat'> | null | undefined): boolean =>
  (item?.repeat.patterns ?? []).reduce((count, { times }) => count + times.length, 0) > 1;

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

/** The record whose values a scope shows. */
function scopeBase(scope: EditScope, target: Occurrence, stored: ScheduleItem | null): ScheduleItem {
  if (!stored) return target;
  if (scope === 'series') return stored;
  if (scope === 'following') {
    const { startMinute, duration } = seriesTiming(target, stored);
    return { ...target, startMinute, duration, allDay: stored.allDay, repeat: stored.repeat };
  }
  const found = scope === 'slot' ? slotOf(stored, target) : null;
  return found ? { ...stored, startMinute: found.slot.startMinute, duration: found.slot.duration } : target;
}

export interface ScopeSources {
  subject: FormSubject;
  events: readonly ScheduleItem[];
  zone: string;
  linkedDrafts?: ScheduleItem[];
}

/** The draft anew, with the stored values that a scope edits. */
export function scopedDraft(
  draft: EventDraft,
  scope: EditScope,
  { subject, events, zone, linkedDrafts }: ScopeSources,
): EventDraft {
  const { target, stored } = subject;
  if (!target) return draft;
  const base = scopeBase(scope, target, stored);
  const { title, location, startMinute, duration, itemType, reminders } = base;
  const isEvent = itemType === 'event';
  const eventDate = scope === 'occurrence' || scope === 'following' ? target.actualDate : base.date;
  const allDay = isEvent && base.allDay;
  const times = { eventDate, startMinute, duration, allDay, timeZone: base.timeZone ?? zone };
  const ownTiming = stored ?? base;
  return {
    ...draft,
    ...times,
    title,
    location,
    itemType,
    reminders,
    categoryId: isEvent ? base.categoryId : null,
    alarm: base.alarm ?? false,
    repeat: scheduleRepeat(base.repeat, base.date, {
      startMinute: allDay ? 0 : ownTiming.startMinute,
      duration: ownTiming.duration,
    }),
    colorId: base.colorId ?? null,
    note: base.note ?? '',
    customerId: base.customerId ?? null,
    linkedReminders: movedReminders(
      linkedDrafts ?? linkedTo(base.id, events),
      dayDifference(base.date, eventDate),
    ),
    scope,
    crossDay: endsLater(times),
    ...settled,
    keepSlotOverlaps: false,
  };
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
