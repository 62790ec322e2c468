import { isCompletable, type Occurrence } from '@/core';
import type { FollowUp, SnoozeTarget } from '@/items';
import type { ReminderAction } from '@/reminders';

/** What the app shows after a tap on a reminder: with neither of them, the schedule alone. */
export interface ReminderPlace {
  customerId?: string;
  details?: Occurrence;
  /** The user is told that what the reminder was about is gone. */
  isGone?: boolean;
}

export interface ReminderAnswer {
  place: ReminderPlace;
  /** False when what the user asked for could not be stored. */
  isStored: boolean;
}

/** Does what a button of a reminder says, and tells where the tap leads. */
export async function answerReminder(
  action: ReminderAction,
  occurrence: Occurrence | null,
  { doneAt, markDone, snooze }: FollowUp,
  inOneHour: SnoozeTarget | undefined,
): Promise<ReminderAnswer> {
  if (!occurrence) return { place: { isGone: true }, isStored: true };
  if (action !== 'open' && isCompletable(occurrence)) {
    if (action === 'done') {
      const isStored = doneAt(occurrence) !== undefined || (await markDone(occurrence, true));
      return { place: { details: occurrence }, isStored };
    }
    const moved = inOneHour && (await snooze(occurrence, inOneHour));
    return moved ? { place: { details: moved }, isStored: true } : { place: {}, isStored: false };
  }
  const { customerId } = occurrence;
  return { place: customerId ? { customerId } : { details: occurrence }, isStored: true };
}
