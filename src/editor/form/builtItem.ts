import {
  addDays,
  type DateKey,
  dayDifference,
  linkedReminderRepeat,
  nextRepeatInstances,
  normalizeRepeat,
  occurrenceKeyDate,
  type RepeatRule,
  type ScheduleItem,
} from '@/core';
import { relativeReminderTime } from '../linked/relativeReminderTime';
import { type EventDraft, effectiveReminders } from './eventDraft';
import { editReach, type FormSubject } from './formSubject';

const DAY_MINUTES = 1440;

/** A form's input with what it was when the form, or its scope, was opened. */
export interface DraftState {
  draft: EventDraft;
  initial: EventDraft;
}

const plainStart = ({ allDay, startMinute }: EventDraft): number => (allDay ? 0 : startMinute);

/** An all-day event lasts whole days, a reminder a minute. */
function builtDuration({ itemType, allDay, duration }: EventDraft): number {
  if (itemType === 'reminder') return 1;
  return allDay ? Math.max(1, Math.ceil(duration / DAY_MINUTES)) * DAY_MINUTES : duration;
}

/**
 * The date that is saved. An occurrence that was moved alone shows its own day, which "this and following" must not
 * give to all the others: until the user picks a date, the series keeps its days.
 */
function builtDate({ draft, initial }: DraftState, subject: FormSubject): DateKey {
  const untouched = draft.eventDate === initial.eventDate;
  return subject.target && editReach(subject, draft.scope).following && untouched
    ? occurrenceKeyDate(subject.target.occurrenceKey)
    : draft.eventDate;
}

function builtStart(draft: EventDraft, subject: FormSubject, date: DateKey, repeat: RepeatRule): number {
  const start = plainStart(draft);
  // A linked reminder has its event's rule, but a time of its own.
  const hasOwnTimes = repeat.patterns && !subject.source?.linkedEventId;
  if (editReach(subject, draft.scope).single || !hasOwnTimes) return start;
  const timing = { startMinute: draft.startMinute, duration: draft.duration };
  return nextRepeatInstances(date, repeat, timing, date, 1)[0]?.startMinute ?? start;
}

/** What an item says about being a reminder that belongs to an event. */
function linkFields({ draft, initial }: DraftState, source: ScheduleItem | null): Partial<ScheduleItem> {
  if (draft.itemType !== 'reminder' || !source) return {};
  const { titleFromEvent, linkedEventId, reminderOffsetMinutes } = source;
  const stays = draft.eventDate === initial.eventDate && plainStart(draft) === plainStart(initial);
  return {
    ...(titleFromEvent !== undefined && { titleFromEvent: titleFromEvent && draft.title === initial.title }),
    ...(linkedEventId && { linkedEventId }),
    ...(linkedEventId && reminderOffsetMinutes !== undefined && stays && { reminderOffsetMinutes }),
  };
}

/** Whether the user, rather than an estimate, gave the item its length and its time. */
function givenFields(
  draft: EventDraft,
  duration: number,
  source: ScheduleItem | null,
): Partial<ScheduleItem> {
  if (!source) return { durationSource: 'explicit', timeSource: 'explicit' };
  const retimed =
    draft.eventDate !== source.date ||
    plainStart(draft) !== source.startMinute ||
    draft.timeZone !== source.timeZone;
  const durationSource = duration === source.duration ? source.durationSource : 'explicit';
  const timeSource = retimed ? 'explicit' : source.timeSource;
  return { ...(durationSource && { durationSource }), ...(timeSource && { timeSource }) };
}

/** The item that the input describes. */
export function builtItem(state: DraftState, subject: FormSubject, newId: string): ScheduleItem {
  const { draft } = state;
  const { source } = subject;
  const isEvent = draft.itemType === 'event';
  const date = builtDate(state, subject);
  const duration = builtDuration(draft);
  const rule = normalizeRepeat(draft.repeat, date);
  const { allowOverlaps: _, ...withoutOverlaps } = rule;
  const slotRule = draft.keepSlotOverlaps ? { ...rule, allowOverlaps: true } : withoutOverlaps;
  const note = draft.note.trim();
  return {
    id: source?.id ?? newId,
    title: draft.title.trim(),
    location: isEvent ? draft.location.trim() : '',
    date,
    startMinute: builtStart(draft, subject, date, rule),
    duration,
    ...(!isEvent && draft.alarm && { alarm: true }),
    ...(source?.seriesRootId && { seriesRootId: source.seriesRootId }),
    itemType: draft.itemType,
    categoryId: isEvent ? draft.categoryId : null,
    allDay: isEvent && draft.allDay,
    timeZone: draft.timeZone,
    repeat: editReach(subject, draft.scope).slot ? slotRule : rule,
    reminders: isEvent ? [] : [0],
    colorId: isEvent ? draft.colorId : null,
    ...(note !== '' && { note }),
    ...(draft.customerId && { customerId: draft.customerId }),
    ...givenFields(draft, duration, source),
    ...linkFields(state, source),
  };
}

/** The event's reminders as they are saved with it. */
export function derivedReminders(draft: EventDraft, event: ScheduleItem): ScheduleItem[] {
  if (event.itemType !== 'event') return [];
  // The event may be saved on another day than the form shows.
  const days = dayDifference(draft.eventDate, event.date);
  return effectiveReminders(draft).map((reminder) => {
    const { customerId: _, ...others } = reminder;
    const offset = reminder.reminderOffsetMinutes;
    const place =
      offset === undefined
        ? { date: addDays(reminder.date, days) }
        : relativeReminderTime(event.date, event.startMinute, offset);
    return {
      ...others,
      ...place,
      title: reminder.titleFromEvent ? event.title : reminder.title,
      linkedEventId: event.id,
      timeZone: event.timeZone,
      repeat: linkedReminderRepeat(reminder.repeat, event.repeat),
      ...(event.customerId && { customerId: event.customerId }),
    };
  });
}
