import { dayDifference } from '../clock/dateKeys';
import { shiftOccurrenceKey, withinRepeatWindow } from '../rules/occurrenceKeys';
import { normalizeRepeat } from '../rules/repeatRules';
import { linkedReminderRepeat, nextRepeatInstances, scheduleRepeat } from '../rules/schedulePatterns';
import type {
  EditScope,
  OccurrenceExceptions,
  OccurrenceKey,
  OccurrencePatch,
  RepeatRule,
  ScheduleItem,
  TimeSlot,
} from '../types';
import { type RequireValid, raised, requireConsent, validityCheck, withExceptions } from './itemChanges';
import { findOccurrence, yieldsOccurrence } from './itemFamily';
import { ruleInFormOf, withFirstDay } from './movedRule';
import { followingMutation } from './seriesSplit';

type Schedule = readonly ScheduleItem[];

const requireOccurrence = (schedule: Schedule, item: ScheduleItem, key: OccurrenceKey): void => {
  if (!findOccurrence(schedule, item, key)) {
    throw new Error('This occurrence no longer exists. Reopen the event.');
  }
};

/** An event's revision also counts the changes of its linked reminders. */
const invalidateParent = (schedule: ScheduleItem[], item: ScheduleItem): ScheduleItem[] =>
  item.linkedEventId
    ? schedule.map((other) => (other.id === item.linkedEventId ? raised(other) : other))
    : schedule;

const replaced = (schedule: Schedule, after: ScheduleItem): ScheduleItem[] =>
  schedule.map((item) => (item.id === after.id ? after : item));

/**
 * The occurrences with changes of their own, the item's or its linked reminders', that the stored rule yields and
 * the edited one no longer does.
 */
export const conflictingExceptions = (
  stored: ScheduleItem,
  edited: ScheduleItem,
  linkedReminders: Schedule = [],
): OccurrenceKey[] => {
  // A linked reminder follows its event's rule, which an edit of the reminder leaves as it is.
  if (edited.linkedEventId && edited.linkedEventId === stored.linkedEventId) return [];
  const after = { ...edited, repeat: ruleInFormOf(stored.repeat, edited) };
  const changed = [stored, ...linkedReminders].flatMap((item) =>
    Object.keys(item.exceptions ?? {}).map((key) =>
      shiftOccurrenceKey(key, -dayDifference(stored.date, item.date)),
    ),
  );
  return [...new Set(changed)].filter(
    (key) => !yieldsOccurrence(after, key) && yieldsOccurrence(stored, key),
  );
};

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

const updateSlot = (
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
  const repeat = edited.repeat.allowOverlaps ? { ...rule, allowOverlaps: true } : rule;
  const after = raised({ ...stored, repeat });
  requireValid([after]);
  return schedule.map((item) => {
    if (item.id === stored.id) return after;
    if (item.linkedEventId !== stored.id) return item;
    return raised({ ...item, repeat: linkedReminderRepeat(item.repeat, repeat) });
  });
};

const occurrencePatch = (stored: ScheduleItem, edited: ScheduleItem): OccurrencePatch => ({
  // Without a colour of its own, the occurrence must not fall back to the series' colour.
  ...((edited.colorId !== undefined || stored.colorId) && { colorId: edited.colorId ?? null }),
  date: edited.date,
  title: edited.title,
  location: edited.location,
  startMinute: edited.startMinute,
  duration: edited.duration,
  itemType: edited.itemType,
  categoryId: edited.categoryId,
  allDay: edited.allDay,
  reminders: edited.reminders,
  ...((edited.alarm || stored.alarm) && { alarm: edited.alarm === true }),
  note: edited.note ?? '',
});

const updateOccurrence = (
  schedule: Schedule,
  stored: ScheduleItem,
  edited: ScheduleItem,
  key: OccurrenceKey,
  requireValid: RequireValid,
): ScheduleItem[] => {
  const patch = occurrencePatch(stored, edited);
  requireValid([{ ...edited, repeat: { frequency: 'none' } }]);
  requireOccurrence(schedule, stored, key);
  // What the patch leaves of the stored item must fit it too, or the schedule can't be read again.
  requireValid([{ ...stored, ...patch, repeat: { frequency: 'none' } }]);
  const done = stored.exceptions?.[key]?.done;
  const exception = done === undefined ? { patch } : { done, patch };
  const exceptions = { ...stored.exceptions, [key]: exception };
  return invalidateParent(replaced(schedule, raised({ ...stored, exceptions })), stored);
};

/**
 * The linked reminders that a series leaves to a single event: one whose window doesn't hold the first occurrence was
 * deleted or replaced there, and would come back without that window.
 */
const remindersLeft = (stored: ScheduleItem, edited: ScheduleItem, linkedReminders: Schedule): Schedule => {
  if (edited.repeat.frequency !== 'none') return linkedReminders;
  const [first] = nextRepeatInstances(stored.date, stored.repeat, stored, stored.date, 1);
  return first
    ? linkedReminders.filter(({ repeat }) => withinRepeatWindow(repeat, first.key))
    : linkedReminders;
};

const updateSeries = (
  schedule: Schedule,
  stored: ScheduleItem,
  edited: ScheduleItem,
  linkedReminders: Schedule,
  dropConflicts: boolean,
  requireValid: RequireValid,
): ScheduleItem[] => {
  requireValid([edited]);
  const storedReminders = schedule.filter((item) => item.linkedEventId === stored.id);
  const conflicts = new Set(conflictingExceptions(stored, edited, storedReminders));
  requireConsent(conflicts.size, dropConflicts);

  /** Keeps what fits the new rule; `before` and `after` are the item's days from the event then and now. */
  const kept = (item: ScheduleItem, before: number, after: number): OccurrenceExceptions =>
    Object.fromEntries(
      Object.entries(item.exceptions ?? {}).flatMap(([key, exception]) => {
        const eventKey = shiftOccurrenceKey(key, -before);
        return conflicts.has(eventKey) ? [] : [[shiftOccurrenceKey(eventKey, after), exception]];
      }),
    );

  // A linked reminder's keys are its event's, moved by its days from the event: they move when the reminder does.
  const moved =
    stored.linkedEventId && stored.linkedEventId === edited.linkedEventId
      ? dayDifference(stored.date, edited.date)
      : 0;
  const rule = normalizeRepeat(ruleInFormOf(stored.repeat, edited), edited.date);
  const repeat = stored.linkedEventId ? rule : withFirstDay(rule, stored, edited);
  const after = withExceptions(
    { ...edited, repeat, revision: (stored.revision ?? 0) + 1 },
    kept(stored, 0, moved),
  );
  const reminders = remindersLeft(stored, edited, linkedReminders).map((listed) => {
    const reminder = { ...listed, repeat: withFirstDay(listed.repeat, stored, edited) };
    const old = storedReminders.find(({ id }) => id === reminder.id);
    if (!old) return withExceptions({ ...reminder, revision: 1 }, {});
    const exceptions = kept(
      old,
      dayDifference(stored.date, old.date),
      dayDifference(edited.date, reminder.date),
    );
    return withExceptions({ ...reminder, revision: (old.revision ?? 0) + 1 }, exceptions);
  });

  const others = schedule.filter((item) => item.linkedEventId !== stored.id);
  const result = [...replaced(others, after), ...reminders];
  requireValid(result);
  return invalidateParent(result, stored);
};

/**
 * Saves an edited item in the given scope. `linkedReminders` is the event's complete new list of them, and
 * `dropConflicts` the user's consent to give up changes of single occurrences that no longer fit.
 */
export const updateScheduleItem = (
  schedule: Schedule,
  edited: ScheduleItem,
  scope: EditScope,
  occurrenceKey: OccurrenceKey,
  expectedRevision: number,
  linkedReminders: Schedule = [],
  dropConflicts = false,
  requireValid: RequireValid = validityCheck(),
): ScheduleItem[] => {
  const stored = schedule.find(({ id }) => id === edited.id);
  if (!stored || (stored.revision ?? 0) !== expectedRevision) {
    throw new Error('This item changed while you were editing. Reopen it before saving.');
  }
  switch (scope) {
    case 'following': {
      requireOccurrence(schedule, stored, occurrenceKey);
      const split = followingMutation(
        schedule,
        stored,
        occurrenceKey,
        edited,
        linkedReminders,
        dropConflicts,
        requireValid,
      );
      return invalidateParent(split, stored);
    }
    case 'slot':
      return updateSlot(schedule, stored, edited, occurrenceKey, requireValid);
    case 'occurrence':
      return updateOccurrence(schedule, stored, edited, occurrenceKey, requireValid);
    case 'series':
      return updateSeries(schedule, stored, edited, linkedReminders, dropConflicts, requireValid);
  }
};

const withoutFamily = (schedule: Schedule, stored: ScheduleItem): ScheduleItem[] =>
  schedule.filter((item) => item.id !== stored.id && item.linkedEventId !== stored.id);

const deleteSlot = (schedule: Schedule, stored: ScheduleItem, key: OccurrenceKey): ScheduleItem[] => {
  const found = repeatingTime(stored, key);
  if (!found) throw new Error('This repeating time no longer exists.');
  const { patternId, slotId } = found;
  const repeat = withTimes(found.rule, (id, times) =>
    id === patternId ? times.filter((time) => time.id !== slotId) : times,
  );
  if (!repeat.patterns?.length) return withoutFamily(schedule, stored);

  const prefix = `${patternId}/${slotId}/`;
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

/** Deletes an item in the given scope, with what depends on it. */
export const deleteScheduleItem = (
  schedule: Schedule,
  itemId: string,
  scope: EditScope,
  occurrenceKey: OccurrenceKey,
  expectedRevision: number,
): ScheduleItem[] => {
  const stored = schedule.find(({ id }) => id === itemId);
  if (!stored || (stored.revision ?? 0) !== expectedRevision) {
    throw new Error('This item changed. Reopen it before deleting.');
  }
  switch (scope) {
    case 'following':
      requireOccurrence(schedule, stored, occurrenceKey);
      return invalidateParent(followingMutation(schedule, stored, occurrenceKey), stored);
    case 'series':
      return invalidateParent(withoutFamily(schedule, stored), stored);
    case 'occurrence': {
      requireOccurrence(schedule, stored, occurrenceKey);
      const exceptions = { ...stored.exceptions, [occurrenceKey]: { cancelled: true } };
      return invalidateParent(replaced(schedule, raised({ ...stored, exceptions })), stored);
    }
    case 'slot':
      return deleteSlot(schedule, stored, occurrenceKey);
  }
};
