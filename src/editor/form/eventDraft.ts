import {
  addDays,
  type ClockReading,
  type DateKey,
  dayDifference,
  type EditScope,
  eventEnd,
  type ItemType,
  type RepeatRule,
  type ScheduleItem,
  scheduleRepeat,
  stableStringify,
} from '@/core';
import type { EventCategory } from '@/data';
import { reminderTitle } from '../linked/reminderTitle';
import type { FormSubject } from './formSubject';
import { defaultCategoryId, defaultStart, newEventReminder } from './newItemDefaults';
import { makeReminder } from './reminderOffsets';

/** The user's unsaved input. */
export interface EventDraft {
  title: string;
  location: string;
  eventDate: DateKey;
  startMinute: number;
  duration: number;
  timeZone: string;
  itemType: ItemType;
  categoryId: string | null;
  alarm: boolean;
  allDay: boolean;
  /** A repeating rule is always held in pattern form. */
  repeat: RepeatRule;
  reminders: number[];
  colorId: string | null;
  note: string;
  customerId: string | null;
  /** What a new event starts with, until its list is edited. */
  defaultReminder: ScheduleItem | null;
  /** Null stands for the default reminder. */
  linkedReminders: ScheduleItem[] | null;
  scope: EditScope;
  crossDay: boolean;
  /** An end time that was picked and can't be used. */
  endDraft: number | null;
  /** Why it can't; nothing is saved meanwhile. */
  rangeProblem: string;
  keepSlotOverlaps: boolean;
}

/** The reminders that the event would be saved with. */
export function effectiveReminders(draft: EventDraft): ScheduleItem[] {
  const { linkedReminders, defaultReminder, allDay, eventDate } = draft;
  if (linkedReminders) return linkedReminders;
  return defaultReminder ? [newEventReminder(defaultReminder, allDay, eventDate)] : [];
}

export const reminderTitles = (draft: EventDraft): string[] =>
  effectiveReminders(draft).map((reminder) => reminderTitle(reminder, draft.title));

/** What counts as the user's input, as a text to compare. */
export const draftSnapshot = (draft: EventDraft): string => {
  const { defaultReminder, scope, crossDay, rangeProblem, keepSlotOverlaps, ...input } = draft;
  return stableStringify({ ...input, linkedReminders: effectiveReminders(draft) });
};

/** The end is as the other values say. */
export const settled = { endDraft: null, rangeProblem: '' };

type DraftTimes = Pick<EventDraft, 'eventDate' | 'startMinute' | 'duration' | 'allDay' | 'timeZone'>;

/** Where the event ends. A start that a clock change skips has no instant: its end is then counted on the clock. */
export function draftEnd({ eventDate, startMinute, duration, allDay, timeZone }: DraftTimes): ClockReading {
  try {
    return eventEnd(eventDate, startMinute, duration, allDay, timeZone);
  } catch {
    return eventEnd(eventDate, startMinute, duration, allDay);
  }
}

export const endsLater = (times: DraftTimes): boolean => draftEnd(times).date !== times.eventDate;

/** A reminder at a set time keeps its days from the event; the others are placed anew whenever the event is saved. */
export const movedReminders = (reminders: ScheduleItem[], days: number): ScheduleItem[] =>
  days === 0
    ? reminders
    : reminders.map((reminder) =>
        reminder.reminderOffsetMinutes === undefined
          ? { ...reminder, date: addDays(reminder.date, days) }
          : reminder,
      );

export interface DraftSources {
  subject: FormSubject;
  /** The day that the host shows. */
  date: DateKey;
  events: readonly ScheduleItem[];
  /** Null while they are loaded. */
  categories: readonly EventCategory[] | null;
  zone: string;
  lastEventCategoryId: string | null;
  linkedDrafts?: ScheduleItem[];
  proposalScope?: EditScope;
  now: number;
  newId: () => string;
}

const categoryOf = (
  { itemType, categoryId }: ScheduleItem,
  categories: DraftSources['categories'],
): string | null =>
  itemType === 'event' && (!categories || categories.some(({ id }) => id === categoryId)) ? categoryId : null;

export const linkedTo = (id: string, events: readonly ScheduleItem[]): ScheduleItem[] =>
  events.filter(({ linkedEventId }) => linkedEventId === id);

/** The draft of something that exists: a stored occurrence or a ready item. */
function existingDraft(source: ScheduleItem, sources: DraftSources): EventDraft {
  const { subject, events, categories, zone, linkedDrafts, proposalScope } = sources;
  const { startMinute, duration, allDay } = source;
  const eventDate = subject.target?.actualDate ?? source.date;
  const timeZone = source.timeZone ?? zone;
  return {
    title: source.title,
    location: source.location,
    eventDate,
    startMinute,
    duration,
    timeZone,
    itemType: source.itemType,
    categoryId: categoryOf(source, categories),
    alarm: source.alarm ?? false,
    allDay,
    repeat: scheduleRepeat(source.repeat, source.date, { startMinute: allDay ? 0 : startMinute, duration }),
    reminders: source.reminders,
    colorId: source.colorId ?? null,
    note: source.note ?? '',
    customerId: source.customerId ?? null,
    defaultReminder: null,
    linkedReminders: movedReminders(
      linkedDrafts ?? linkedTo(source.id, events),
      dayDifference(source.date, eventDate),
    ),
    scope: proposalScope ?? 'occurrence',
    crossDay: endsLater({ eventDate, startMinute, duration, allDay, timeZone }),
    ...settled,
    keepSlotOverlaps: false,
  };
}

function newDraft(sources: DraftSources): EventDraft {
  const { subject, date, categories, zone, lastEventCategoryId, linkedDrafts, now, newId } = sources;
  const start = defaultStart(date, zone, now);
  const times = {
    eventDate: start.date,
    startMinute: start.minute,
    duration: 60,
    allDay: false,
    timeZone: zone,
  };
  const repeat: RepeatRule = { frequency: 'none' };
  const defaultReminder = subject.isNewPlain
    ? makeReminder(newId(), '', start.date, start.minute, zone, repeat)
    : null;
  return {
    ...times,
    title: '',
    location: '',
    itemType: 'event',
    categoryId: defaultCategoryId(
      (categories ?? []).map(({ id }) => id),
      lastEventCategoryId,
    ),
    alarm: false,
    repeat,
    reminders: [],
    colorId: null,
    note: '',
    customerId: null,
    defaultReminder,
    linkedReminders: linkedDrafts ?? (defaultReminder ? null : []),
    scope: sources.proposalScope ?? 'occurrence',
    crossDay: endsLater(times),
    ...settled,
    keepSlotOverlaps: false,
  };
}

export const openDraft = (sources: DraftSources): EventDraft =>
  sources.subject.source ? existingDraft(sources.subject.source, sources) : newDraft(sources);
