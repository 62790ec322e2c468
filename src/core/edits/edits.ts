import { addDays, dayDifference } from '../clock/dateKeys';
import { type EveryField, present } from '../everyField';
import { occurrenceByKey } from '../expansion/occurrenceLookup';
import { occurrenceKeyDate, shiftOccurrenceKey } from '../rules/occurrenceKeys';
import type { EditScope, OccurrenceKey, OccurrencePatch, ScheduleItem } from '../types';
import { type EditDetails, type RequireValid, raised, validityCheck } from './itemChanges';
import { findOccurrence, invalidateParent, parentOf, replaced, withoutFamily } from './itemFamily';
import { followingMutation } from './seriesSplit';
import { updateSeries } from './seriesUpdate';
import { deleteSlot, updateSlot } from './slotEdits';

type Schedule = readonly ScheduleItem[];

const requireOccurrence = (schedule: Schedule, item: ScheduleItem, key: OccurrenceKey): void => {
  if (!findOccurrence(schedule, item, key)) {
    throw new Error('This occurrence no longer exists. Reopen the event.');
  }
};

const occurrencePatch = (stored: ScheduleItem, edited: ScheduleItem): OccurrencePatch => {
  const patch: EveryField<OccurrencePatch> = {
    title: edited.title,
    location: edited.location,
    date: edited.date,
    startMinute: edited.startMinute,
    duration: edited.duration,
    itemType: edited.itemType,
    categoryId: edited.categoryId,
    allDay: edited.allDay,
    reminders: edited.reminders,
    note: edited.note ?? '',
    // What the occurrence goes without must not come back from the series.
    colorId: edited.colorId ?? (stored.colorId ? null : edited.colorId),
    alarm: edited.alarm || stored.alarm ? edited.alarm === true : undefined,
  };
  return present(patch);
};

/** A reminder that is changed alone goes on following its event in the time and title that it has from there. */
const withoutFollowed = (
  schedule: Schedule,
  stored: ScheduleItem,
  key: OccurrenceKey,
  patch: OccurrencePatch,
): OccurrencePatch => {
  const event = parentOf(schedule, stored);
  if (!event) return patch;
  const { [key]: _, ...exceptions } = stored.exceptions ?? {};
  const followed = occurrenceByKey([event, { ...stored, exceptions }], stored.id, key, '');
  if (!followed) return patch;
  const { title, date, startMinute, ...own } = patch;
  const isInPlace = date === followed.actualDate && startMinute === followed.startMinute;
  return {
    ...own,
    ...(!(stored.titleFromEvent && title === followed.title) && { title }),
    ...(!isInPlace && { date, startMinute }),
  };
};

/** Reminders that were given a day of their own keep their distance from an occurrence that moves alone. */
const followOccurrence = (
  schedule: Schedule,
  event: ScheduleItem,
  key: OccurrenceKey,
  days: number,
): ScheduleItem[] =>
  schedule.map((item) => {
    if (days === 0 || item.linkedEventId !== event.id) return item;
    const ownKey = shiftOccurrenceKey(key, dayDifference(event.date, item.date));
    const exception = item.exceptions?.[ownKey];
    if (!exception?.patch?.date) return item;
    const patch = { ...exception.patch, date: addDays(exception.patch.date, days) };
    return raised({ ...item, exceptions: { ...item.exceptions, [ownKey]: { ...exception, patch } } });
  });

const updateOccurrence = (
  schedule: Schedule,
  stored: ScheduleItem,
  edited: ScheduleItem,
  key: OccurrenceKey,
  requireValid: RequireValid,
): ScheduleItem[] => {
  const patch = withoutFollowed(schedule, stored, key, occurrencePatch(stored, edited));
  requireValid([{ ...edited, repeat: { frequency: 'none' } }]);
  requireOccurrence(schedule, stored, key);
  // What the patch leaves of the stored item must fit it too, or the schedule can't be read again.
  requireValid([{ ...stored, ...patch, repeat: { frequency: 'none' } }]);
  const { done, patch: before } = stored.exceptions?.[key] ?? {};
  const exception = done === undefined ? { patch } : { done, patch };
  const exceptions = { ...stored.exceptions, [key]: exception };
  const days = dayDifference(before?.date ?? occurrenceKeyDate(key), edited.date);
  const others = followOccurrence(schedule, stored, key, days);
  return invalidateParent(replaced(others, raised({ ...stored, exceptions })), stored);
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
  details: EditDetails = {},
): ScheduleItem[] => {
  const { requireValid = validityCheck() } = details;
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
        { ...details, requireValid },
      );
      return invalidateParent(split, stored);
    }
    case 'slot':
      return updateSlot(schedule, stored, edited, occurrenceKey, requireValid);
    case 'occurrence':
      return updateOccurrence(schedule, stored, edited, occurrenceKey, requireValid);
    case 'series':
      return updateSeries(schedule, stored, edited, linkedReminders, dropConflicts, {
        ...details,
        requireValid,
      });
  }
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
