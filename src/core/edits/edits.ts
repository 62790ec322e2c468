import type { EditScope, OccurrenceKey, OccurrencePatch, ScheduleItem } from '../types';
import { type EditDetails, type RequireValid, raised, validityCheck } from './itemChanges';
import { findOccurrence, invalidateParent, replaced, withoutFamily } from './itemFamily';
import { followingMutation } from './seriesSplit';
import { updateSeries } from './seriesUpdate';
import { deleteSlot, updateSlot } from './slotEdits';

type Schedule = readonly ScheduleItem[];

const requireOccurrence = (schedule: Schedule, item: ScheduleItem, key: OccurrenceKey): void => {
  if (!findOccurrence(schedule, item, key)) {
    throw new Error('This occurrence no longer exists. Reopen the event.');
  }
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
  { datePicked, requireValid = validityCheck() }: EditDetails = {},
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
        { datePicked, requireValid },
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
