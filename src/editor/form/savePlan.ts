import {
  conflictingExceptions,
  followingConflicts,
  type OccurrenceKey,
  type ScheduleItem,
  updateScheduleItem,
  validateEvent,
  wallTimeToInstant,
} from '@/core';
import { t } from '@/i18n';
import { builtItem, type DraftState, derivedReminders } from './builtItem';
import { linkedTo } from './eventDraft';
import { editReach, type FormSubject, writtenScope } from './formSubject';

/** What a save would write. */
export interface SavePlan {
  item: ScheduleItem;
  reminders: ScheduleItem[];
  /** The user picked another date than the form showed. */
  datePicked: boolean;
}

const localTimeExists = ({ date, startMinute, timeZone }: ScheduleItem, zone: string): boolean => {
  try {
    wallTimeToInstant(date, startMinute, timeZone ?? zone);
    return true;
  } catch {
    return false;
  }
};

/** Why the plan can't be saved; null when it can. */
function planProblem(
  { item, reminders }: Pick<SavePlan, 'item' | 'reminders'>,
  single: boolean,
  zone: string,
): string | null {
  const checked = single ? [{ ...item, repeat: { frequency: 'none' as const } }] : [item, ...reminders];
  for (const each of checked) {
    const problem = validateEvent(each);
    if (problem) return problem;
  }
  // A series leaves out the days on which its time doesn't exist.
  const isOnce = single || isOneOff(item);
  const ownTimes = single ? [] : reminders.filter((each) => each.reminderOffsetMinutes === undefined);
  const timed = isOnce ? [item, ...ownTimes].filter(({ allDay }) => !allDay) : [];
  return timed.every((each) => localTimeExists(each, zone)) ? null : t('editor.error.missingTime');
}

/** The checked result of a form's input, or the reason why there is none. */
export function savePlan(
  state: DraftState,
  subject: FormSubject,
  newId: string,
  zone: string,
): SavePlan | { problem: string } {
  const { draft, initial } = state;
  if (draft.rangeProblem) return { problem: draft.rangeProblem };
  const item = builtItem(state, subject, newId);
  const datePicked = draft.eventDate !== initial.eventDate;
  const plan = { item, reminders: derivedReminders(draft, item), datePicked };
  const problem = planProblem(plan, editReach(subject, draft.scope).single, zone);
  return problem ? { problem } : plan;
}

/** All that is stored for the one day of such an item is that it was done; moved to another day it is open again. */
const isOneOff = ({ repeat }: ScheduleItem): boolean => repeat.frequency === 'none';

/** The occurrences whose own changes a save would give up. */
export function conflictingChanges(
  state: DraftState,
  subject: FormSubject,
  events: readonly ScheduleItem[],
): OccurrenceKey[] {
  const { target, stored } = subject;
  const { single, following } = editReach(subject, state.draft.scope);
  if (single || !stored || isOneOff(stored)) return [];
  const storedReminders = linkedTo(stored.id, events);
  // Working out what is lost expands the whole series; most have no changes.
  if (![stored, ...storedReminders].some(({ exceptions }) => exceptions)) return [];
  const item = builtItem(state, subject, stored.id);
  if (!following || !target) return conflictingExceptions(stored, item, storedReminders);
  return followingConflicts(events, stored, target.occurrenceKey, item, derivedReminders(state.draft, item));
}

/** The schedule after a save; fails when the item changed since the form was opened. */
export function savedSchedule(
  events: readonly ScheduleItem[],
  { item, reminders, datePicked }: SavePlan,
  { target, stored, isSeries }: FormSubject,
  scope: DraftState['draft']['scope'],
  expectedRevision: number,
  dropConflicts: boolean,
): ScheduleItem[] {
  if (!target) return [...events, item, ...reminders];
  return updateScheduleItem(
    events,
    item,
    writtenScope({ isSeries }, scope),
    target.occurrenceKey,
    expectedRevision,
    reminders,
    dropConflicts || (stored !== null && isOneOff(stored)),
    { datePicked },
  );
}
