import type { CandidateEvent, CandidateFieldMeta, CandidateOperation } from '@/data/schemas';
import { addDays, DAY_MINUTES, dayDifference } from '../clock/dateKeys';
import { findOccurrence, parentOf } from '../edits/itemFamily';
import { ruleOnNewDate } from '../edits/movedSeries';
import { present } from '../everyField';
import { occurrenceByKey } from '../expansion/occurrenceLookup';
import { occurrenceKeyDate, withoutWindow, withWindowOf } from '../rules/occurrenceKeys';
import { ruleOnDate } from '../rules/ruleOnDate';
import { firstInstance, hasSeveralSlots, nextRepeatInstances } from '../rules/schedulePatterns';
import type {
  DateKey,
  Occurrence,
  OccurrenceKey,
  OperationTarget,
  PlanOperation,
  RepeatFrequency,
  RepeatRule,
  ScheduleItem,
  Timing,
} from '../types';

type Schedule = readonly ScheduleItem[];

interface Field<T> {
  value: T | null;
  source: CandidateFieldMeta['source'];
}

/** A field's value when the assistant took it from somewhere rather than filling a gap. */
const supplied = <T>(field: Field<T> | undefined): T | undefined =>
  field && field.value !== null && field.source !== 'default' && field.source !== 'missing'
    ? field.value
    : undefined;

const occurrenceAt = (schedule: Schedule, item: ScheduleItem, key: OccurrenceKey): Occurrence | undefined => {
  const parent = parentOf(schedule, item);
  return occurrenceByKey(parent ? [item, parent] : [item], item.id, key, item.timeZone ?? '');
};

const repeatingTimeAt = ({ repeat }: ScheduleItem, key: OccurrenceKey): Timing | undefined => {
  const [patternId, slotId] = key.split('/');
  return repeat.patterns?.find(({ id }) => id === patternId)?.times.find(({ id }) => id === slotId);
};

const targetItem = ({ target }: CandidateOperation, schedule: Schedule): [ScheduleItem, OperationTarget] => {
  const item = target && schedule.find(({ id }) => id === target.itemId);
  if (!item) throw new Error('Choose the saved item before reviewing its changes.');
  return [item, target];
};

/** The item with the values that it has at the candidate's target: what the change starts from. */
export const targetDefinition = (candidate: CandidateOperation, schedule: Schedule): ScheduleItem => {
  const [item, { scope, occurrenceKey }] = targetItem(candidate, schedule);
  if (scope === 'series') return item;
  if (scope === 'slot') {
    const time = repeatingTimeAt(item, occurrenceKey);
    if (!time) throw new Error('Choose a valid repeating time slot.');
    return { ...item, startMinute: time.startMinute, duration: time.duration };
  }
  const occurrence = occurrenceAt(schedule, item, occurrenceKey);
  if (!occurrence) throw new Error('This occurrence no longer exists. Choose it again.');
  const { title, actualDate: date, startMinute, duration, allDay, location, categoryId } = occurrence;
  const { note, alarm, colorId } = occurrence;
  return {
    ...item,
    ...present<Partial<ScheduleItem>>({ title, date, startMinute, duration, allDay, location, categoryId }),
    ...present<Partial<ScheduleItem>>({ note, alarm, colorId }),
  };
};

/**
 * The values that a change of this and all later occurrences starts from: the day and time that the series gives
 * the occurrence, not those that it alone was moved to.
 */
const followingDefinition = (
  schedule: Schedule,
  item: ScheduleItem,
  { occurrenceKey }: OperationTarget,
  definition: ScheduleItem,
): ScheduleItem => {
  const date = occurrenceKeyDate(occurrenceKey);
  const { allDay } = item;
  if (item.linkedEventId) {
    const { startMinute, duration } = item.reminderOffsetMinutes === undefined ? item : definition;
    return { ...definition, date, startMinute, duration, allDay };
  }
  const position = findOccurrence(schedule, item, occurrenceKey);
  const { startMinute, duration } = position?.instances[position.index] ?? definition;
  return { ...definition, date, startMinute, duration, allDay };
};

/** Days chosen for one frequency mean nothing to another. */
const withFrequency = (rule: RepeatRule, frequency: RepeatFrequency): RepeatRule => {
  if (frequency === rule.frequency) return rule;
  if (frequency === 'none') return { frequency };
  const { weekdays: _days, weekdayTimes: _times, on: _on, patterns, ...rest } = rule;
  if (!patterns) return { ...rest, frequency };
  return {
    ...rest,
    frequency,
    patterns: patterns.map((pattern) => {
      const { interval } = pattern.recurrence;
      return { ...pattern, recurrence: { frequency, ...(interval !== undefined && { interval }) } };
    }),
  };
};

/** Moves every time of a rule by the same minutes, and gives all of them the new length when there is one. */
const shiftedTimes = (rule: RepeatRule, minutes: number, newDuration: number | undefined): RepeatRule => {
  const shifted = <T extends Timing>(time: T): T => {
    const startMinute = time.startMinute + minutes;
    if (startMinute < 0 || startMinute >= DAY_MINUTES) {
      throw new Error(
        'This shifts a repeating time beyond the day. Choose a time slot or provide a new repeat rule.',
      );
    }
    return { ...time, startMinute, duration: newDuration ?? time.duration };
  };
  const { patterns, weekdayTimes } = rule;
  return {
    ...rule,
    ...(patterns && {
      patterns: patterns.map((pattern) => ({ ...pattern, times: pattern.times.map(shifted) })),
    }),
    ...(weekdayTimes && { weekdayTimes: weekdayTimes.map(shifted) }),
  };
};

const candidateValues = (fields: CandidateEvent): Partial<ScheduleItem> =>
  present<Partial<ScheduleItem>>({
    title: supplied(fields.title),
    date: supplied(fields.date),
    startMinute: supplied(fields.startMinute),
    duration: supplied(fields.durationMinutes),
    itemType: supplied(fields.itemType),
    allDay: supplied(fields.allDay),
    categoryId: supplied(fields.categoryId),
    colorId: supplied(fields.colorPresetId),
    location: supplied(fields.location),
    note: supplied(fields.note),
    alarm: supplied(fields.alarm),
    repeat: supplied(fields.repeatRule),
  });

/**
 * The minutes before its event at which a linked reminder comes from now on. A time of its own replaces them, unless the
 * event has several: at one set time the reminders of all of them would ring at once.
 */
function retimedLead(schedule: Schedule, reminder: ScheduleItem, later: number): number | undefined {
  if (reminder.reminderOffsetMinutes === undefined || !hasSeveralSlots(parentOf(schedule, reminder))) {
    return undefined;
  }
  const lead = reminder.reminderOffsetMinutes - later;
  if (lead < 0) throw new Error('An event with several times has its reminders before each of them.');
  return lead;
}

/**
 * A whole series, with the day that one date names in place of its own. It begins when it did, so that what has been stays
 * in the schedule; without a day of its own it begins on that date.
 */
function onOtherDay({ date }: ScheduleItem, after: ScheduleItem): Pick<ScheduleItem, 'date' | 'repeat'> {
  const firstBy = (rule: RepeatRule): DateKey | undefined =>
    firstInstance({ ...after, date, repeat: withoutWindow(rule) })?.date;
  const first = firstBy(ruleOnDate(after.repeat, date, after.date));
  const start = first === undefined || first === firstBy(after.repeat) ? after.date : first;
  return { date: start, repeat: ruleOnNewDate({ date, repeat: after.repeat }, start, false) };
}

/**
 * The day of a whole series of reminders before their events, from the one day that a date names: as long before the event's
 * own date as that day is before the event that comes next.
 */
function dayBeforeEvent(event: ScheduleItem, date: DateKey): DateKey {
  const [next] = nextRepeatInstances(event.date, event.repeat, event, date, 1);
  return next ? addDays(event.date, dayDifference(next.date, date)) : date;
}

/** What a change of one repeating time can't touch. */
const slotConstants = [
  'title',
  'date',
  'itemType',
  'allDay',
  'categoryId',
  'colorId',
  'location',
  'note',
  'alarm',
  'repeat',
] as const;

const updatedItem = (
  schedule: Schedule,
  candidate: CandidateOperation,
  fields: CandidateEvent,
): ScheduleItem => {
  const [item, target] = targetItem(candidate, schedule);
  const { scope } = target;
  const definition = targetDefinition(candidate, schedule);
  const before = scope === 'following' ? followingDefinition(schedule, item, target, definition) : definition;
  const values = candidateValues(fields);
  const after: ScheduleItem = { ...before, ...values };
  if (item.titleFromEvent && values.title !== undefined) after.titleFromEvent = false;
  // Without its window, a part of a series would run on over the other parts.
  if (scope === 'series' && values.repeat) after.repeat = withWindowOf(item.repeat, values.repeat);

  const givesRule = fields.repeatRule !== undefined && fields.repeatRule.value !== null;
  // A value that only fills a gap must not end or change a series that is stored.
  const frequency = after.repeat.patterns
    ? supplied(fields.repeatFrequency)
    : (fields.repeatFrequency.value ?? undefined);
  if (frequency !== undefined && !givesRule) after.repeat = withFrequency(after.repeat, frequency);
  const until = fields.repeatUntil.value;
  if (until !== null) {
    const { count: _, ...rule } = after.repeat;
    after.repeat = { ...rule, until };
  }

  if (scope === 'slot') {
    if (slotConstants.some((name) => JSON.stringify(after[name]) !== JSON.stringify(before[name]))) {
      throw new Error(
        'A repeating time slot can change its time and duration. Choose an occurrence or entire series for other fields.',
      );
    }
    return after;
  }
  if (scope === 'occurrence') return after;
  if (item.linkedEventId) {
    // Its rule is its event's.
    const event = parentOf(schedule, item);
    if (scope === 'series' && after.date !== before.date && event && before.date <= event.date) {
      after.date = dayBeforeEvent(event, after.date);
    }
    const later =
      dayDifference(before.date, after.date) * DAY_MINUTES + after.startMinute - before.startMinute;
    const lead = later === 0 ? before.reminderOffsetMinutes : retimedLead(schedule, before, later);
    if (lead === undefined) delete after.reminderOffsetMinutes;
    else after.reminderOffsetMinutes = lead;
  } else if (!givesRule) {
    if (scope === 'series' && after.date !== before.date) {
      Object.assign(after, onOtherDay(before, after));
      // An ending that was said stays where it was said.
      if (until !== null) after.repeat = { ...after.repeat, until };
    }
    const newDuration = after.duration === before.duration ? undefined : after.duration;
    after.repeat = shiftedTimes(after.repeat, after.startMinute - before.startMinute, newDuration);
  }
  return after;
};

/** The plan operation that a candidate asks for; null for questions, new items and candidates without target. */
export const operationFromCandidate = (
  candidate: CandidateOperation,
  schedule: Schedule,
): PlanOperation | null => {
  const { operationId: id, action, target, after: fields } = candidate;
  if (!target || action === 'query' || action === 'create') return null;
  if (action === 'delete') return { id, action, target };
  if (!fields) throw new Error('Choose the saved item before reviewing its changes.');
  return { id, action, target, after: updatedItem(schedule, candidate, fields) };
};

/** Builds a new item from candidate fields, or null while its title, date or start is missing. */
export const candidateToEvent = (
  id: string,
  fields: CandidateEvent,
  timeZone: string,
  linkedEventId?: string,
  reminderOffsetMinutes?: number,
): ScheduleItem | null => {
  const { title, date, startMinute, durationMinutes, note } = fields;
  if (title.value === null || date.value === null || startMinute.value === null) return null;
  const frequency = fields.repeatFrequency.value ?? 'none';
  const until = fields.repeatUntil.value ?? undefined;
  const explicitDuration = durationMinutes.source === 'explicit' || durationMinutes.source === 'derived';
  const { source } = startMinute;
  const shared = {
    id,
    title: title.value,
    date: date.value,
    startMinute: startMinute.value,
    repeat: fields.repeatRule?.value ?? { frequency, ...(until !== undefined && { until }) },
    timeZone,
    ...(note.value && { note: note.value }),
    durationSource: explicitDuration ? ('explicit' as const) : ('estimated' as const),
    timeSource: source === 'explicit' || source === 'derived' ? source : ('estimated' as const),
  };
  if (fields.itemType.value !== 'reminder') {
    return {
      ...shared,
      itemType: 'event',
      location: fields.location.value ?? '',
      categoryId: fields.categoryId.value,
      colorId: fields.colorPresetId.value,
      allDay: fields.allDay.value ?? false,
      duration: durationMinutes.value ?? 60,
      reminders: [],
    };
  }
  return {
    ...shared,
    itemType: 'reminder',
    location: '',
    categoryId: null,
    allDay: false,
    duration: 1,
    reminders: [0],
    ...(fields.alarm?.value && { alarm: true }),
    ...(linkedEventId !== undefined && {
      linkedEventId,
      ...(title.source === 'derived' && { titleFromEvent: true }),
      ...(reminderOffsetMinutes !== undefined && { reminderOffsetMinutes }),
    }),
  };
};

/** Whether the user's own words hold what the assistant took a field's value from. */
export const explicitSupplement = ({ source, evidence }: CandidateFieldMeta, text: string): boolean =>
  source === 'explicit' && !!evidence?.trim() && text.toLowerCase().includes(evidence.toLowerCase());
