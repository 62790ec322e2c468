import {
  addDays,
  type DateKey,
  displayOccurrencesForDate,
  type Occurrence,
  type OverdueOccurrence,
  overdueOccurrences,
  type ScheduleItem,
} from '@/core';
import type { CustomerSummary } from '@/data/schemas';

export type HomeCustomer = Pick<CustomerSummary, 'id' | 'name' | 'stage' | 'lastContactAt' | 'createdAt'>;

export interface QuietCustomer {
  customer: HomeCustomer;
  /** Since the last contact; null when there was none. */
  days: number | null;
}

export interface TodayPlan {
  overdue: OverdueOccurrence[];
  today: Occurrence[];
}

export interface PlannedDay {
  date: DateKey;
  items: Occurrence[];
}

/** After how many days without contact a customer should be asked after. */
export const QUIET_DAYS = 21;

const DAYS_AHEAD = 7;
const MOST_QUIET = 5;
const DAY_MS = 86_400_000;

/** A day's occurrences, whole days first; a linked reminder is told by its event, when that is on the same day. */
function dayItems(events: readonly ScheduleItem[], date: DateKey, zone: string): Occurrence[] {
  const shown = displayOccurrencesForDate(events, date, zone);
  const eventIds = new Set(shown.filter(({ itemType }) => itemType === 'event').map(({ id }) => id));
  return shown
    .filter(({ linkedEventId }) => !linkedEventId || !eventIds.has(linkedEventId))
    .sort(
      (a, b) =>
        Number(b.allDay) - Number(a.allDay) || (a.allDay ? 0 : a.displayStartMinute - b.displayStartMinute),
    );
}

/** Whom to ask after. */
export function quietCustomers(
  customers: readonly HomeCustomer[],
  now: number = Date.now(),
): QuietCustomer[] {
  return customers
    .map((customer) => {
      const reference = Date.parse(customer.lastContactAt ?? customer.createdAt);
      return { customer, idle: Math.floor((now - reference) / DAY_MS) };
    })
    .filter(({ idle }) => idle >= QUIET_DAYS)
    .sort((a, b) => b.idle - a.idle)
    .slice(0, MOST_QUIET)
    .map(({ customer, idle }) => ({ customer, days: customer.lastContactAt ? idle : null }));
}

/** What there is to do now: what is late, and what is due today. */
export const todayPlan = (events: readonly ScheduleItem[], today: DateKey, zone: string): TodayPlan => ({
  overdue: overdueOccurrences(events, today, zone),
  today: dayItems(events, today, zone),
});

/** The days ahead that hold anything. */
export const daysAhead = (events: readonly ScheduleItem[], today: DateKey, zone: string): PlannedDay[] =>
  Array.from({ length: DAYS_AHEAD }, (_, index) => addDays(today, index + 1))
    .map((date) => ({ date, items: dayItems(events, date, zone) }))
    .filter(({ items }) => items.length > 0);

/** The late reminders with those that were ticked off since the screen was opened, which stay in their places. */
export function overdueRows(
  overdue: readonly OverdueOccurrence[],
  ticked: readonly OverdueOccurrence[],
): OverdueOccurrence[] {
  const listed = new Set(overdue.map(({ occurrence }) => occurrence.occurrenceId));
  return [...overdue, ...ticked.filter(({ occurrence }) => !listed.has(occurrence.occurrenceId))].sort(
    (a, b) => b.daysLate - a.daysLate || a.occurrence.displayStartMinute - b.occurrence.displayStartMinute,
  );
}
