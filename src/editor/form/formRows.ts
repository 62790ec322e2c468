import type { EventCategory } from '@/data';
import type { EventDraft } from './eventDraft';
import { editReach, type FormSubject } from './formSubject';

/** The fields that the form shows: they depend on the item's type, on the scope and on who opened the form. */
export function formRows(
  draft: EventDraft,
  subject: FormSubject,
  proposalExisting: boolean,
  category: EventCategory | undefined,
) {
  const { source, isProposal, isSeries } = subject;
  const { single, slot } = editReach(subject, draft.scope);
  const isEvent = draft.itemType === 'event';
  const isLinked = Boolean(source?.linkedEventId);
  // The times of a series are set in its repeat rule.
  const hasOwnTime = single || !draft.repeat.patterns;
  return {
    scope: isSeries && !isProposal,
    itemType: source === null,
    /** Title, date and note. */
    description: !slot,
    // One occurrence can't have a customer of its own.
    customer: !single,
    /** Place, category and the all-day switch. */
    eventDetails: isEvent && !slot,
    itemColor: isEvent && !single && category?.colorMode === 'customizable',
    endDate: isProposal && isEvent,
    reminderTime: !isEvent && (hasOwnTime || isLinked),
    eventTimes: isEvent && !draft.allDay && hasOwnTime,
    crossDay: isEvent && !isProposal,
    repeat: !single && !isLinked,
    slotPanel: slot,
    linkedReminders: isEvent && !single && !proposalExisting,
    linkedRemindersNote: isEvent && !single && proposalExisting,
    alarm: !isEvent,
  };
}

export type FormRows = ReturnType<typeof formRows>;
