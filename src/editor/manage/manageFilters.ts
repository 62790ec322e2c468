import { addDays, type DateKey, dayDifference, type ScheduleItem } from '@/core';
import { lookup, ownerOf } from './itemLookup';
import { nextShownDay } from './shownDays';

export interface ManageFilters {
  source: 'all' | 'ai' | 'manual';
  relationship: 'all' | 'linked' | 'independent';
  /** Category ids, any of which matches; empty for every item. */
  categories: readonly string[];
  /** Date keys, or empty. */
  from: string;
  to: string;
}

export const noManageFilters: ManageFilters = {
  source: 'all',
  relationship: 'all',
  categories: [],
  from: '',
  to: '',
};

/** The longest range of dates, both ends counted. */
export const MANAGE_RANGE_DAYS = 366;
const LONGEST_STEP = MANAGE_RANGE_DAYS - 1;

export const activeFilterCount = ({ source, relationship, categories, from, to }: ManageFilters): number =>
  Number(source !== 'all') + Number(relationship !== 'all') + categories.length + Number(Boolean(from || to));

/** Sets or clears one end of the range; the other one follows where the range would be reversed or too long. */
export function withRangeEnd(filters: ManageFilters, end: 'from' | 'to', value: string): ManageFilters {
  const changed = { ...filters, [end]: value };
  const { from, to } = changed;
  if (!value || !from || !to) return changed;
  const days = dayDifference(from, to);
  if (days < 0) return { ...changed, from: value, to: value };
  if (days < MANAGE_RANGE_DAYS) return changed;
  return end === 'from'
    ? { ...changed, to: addDays(from, LONGEST_STEP) }
    : { ...changed, from: addDays(to, -LONGEST_STEP) };
}

/** The ids of all items shown within a range; one with a single end is as long as a range may be. */
export function occurrenceIdsBetween(
  events: readonly ScheduleItem[],
  { from, to }: Pick<ManageFilters, 'from' | 'to'>,
  zone: string,
): ReadonlySet<string> | null {
  if (!from && !to) return null;
  const first: DateKey = from || addDays(to, -LONGEST_STEP);
  const last: DateKey = to || addDays(from, LONGEST_STEP);
  const isShown = (item: ScheduleItem): boolean => {
    const owner = ownerOf(item, events);
    const day = owner && nextShownDay(lookup(item, owner, events, zone), first);
    return day !== undefined && day <= last;
  };
  return new Set(events.filter(isShown).map(({ id }) => id));
}
