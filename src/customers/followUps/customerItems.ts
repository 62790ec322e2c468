import { isCompletable, type ScheduleItem } from '@/core';

type Schedule = readonly ScheduleItem[];

const repeats = ({ repeat }: ScheduleItem): boolean => repeat.frequency !== 'none';

/** What the schedule holds for a customer, repeating items first. */
export function customerSchedule(items: Schedule, customerId: string): ScheduleItem[] {
  const own = items.filter((item) => item.customerId === customerId);
  return [...own.filter(repeats), ...own.filter((item) => !repeats(item))];
}

/** The reminders to contact a customer; those of events with the customer are none. */
export const followUpsOf = (items: Schedule, customerId: string): ScheduleItem[] =>
  customerSchedule(items, customerId).filter(isCompletable);

/** The reminder by which the user keeps in touch with a customer. */
export const rhythmReminder = (items: Schedule, customerId: string): ScheduleItem | undefined =>
  followUpsOf(items, customerId).find(repeats);

export interface ForgottenCustomer {
  events: Schedule;
  /** The reminders to contact the customer, which go. */
  reminders: ScheduleItem[];
  /** How many other items only lose the link. */
  kept: number;
  changed: boolean;
}

/** The schedule without a customer. */
export function forgetCustomer(items: Schedule, customerId: string): ForgottenCustomer {
  const own = items.filter((item) => item.customerId === customerId);
  const reminders = own.filter(isCompletable);
  const kept = own.length - reminders.length;
  const changed = own.length > 0;
  if (!changed) return { events: items, reminders, kept, changed };
  const events = items.flatMap((item) => {
    if (item.customerId !== customerId) return [item];
    if (isCompletable(item)) return [];
    const { customerId: _, ...unlinked } = item;
    return [{ ...unlinked, revision: (item.revision ?? 0) + 1 }];
  });
  return { events, reminders, kept, changed };
}
