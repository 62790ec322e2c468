import { addDays, DAY_MINUTES, type DateKey, eventEnd, type ScheduleItem } from '@/core';
import { type ItemLookup, lookup, ownerOf } from './itemLookup';
import { lastShown, nextShown, timeKey } from './shownDays';

export type ManageGroupId = 'ongoing' | 'upcoming' | 'ended';

export interface ManageStatus {
  group: ManageGroupId;
  /** Orders the items of a group by time. */
  key: string;
}

type Schedule = readonly ScheduleItem[];

/**
 * Keeps what was found out about each item until the item, its event or the circumstances change: after an edit
 * only the edited items are looked at again.
 */
function perItem<T>(find: (lookup: ItemLookup, zone: string, today: DateKey) => T) {
  const known = new WeakMap<ScheduleItem, { owner: ScheduleItem; zone: string; today: DateKey; found: T }>();
  return (of: ItemLookup, zone: string, today: DateKey): T => {
    const last = known.get(of.item);
    if (last && last.owner === of.owner && last.zone === zone && last.today === today) return last.found;
    const found = find(of, zone, today);
    known.set(of.item, { owner: of.owner, zone, today, found });
    return found;
  };
}

const ANY_DAY = '';
const lastShownOf = perItem(lastShown);

/**
 * Most items of a long-used schedule came once and are over, or come once and lie ahead: no occurrences are
 * needed to tell so. Null for all others.
 */
function plainStatus({ item, owner }: ItemLookup, zone: string, today: DateKey): ManageStatus | null {
  const { date, startMinute, duration, allDay, repeat, exceptions, timeZone } = item;
  const isPlain = item === owner && repeat.frequency === 'none' && !exceptions;
  if (!isPlain || (timeZone || zone) !== zone) return null;
  if (date > today) return { group: 'upcoming', key: timeKey(date, allDay ? 0 : startMinute) };
  const end = eventEnd(date, startMinute, Math.max(1, duration), allDay);
  // A change of the clock can take an end over midnight.
  if (addDays(end.date, 1) >= today) return null;
  return { group: 'ended', key: timeKey(end.date, allDay ? DAY_MINUTES : end.minute) };
}

const statusOf = perItem((of, zone, today): ManageStatus => {
  const plain = plainStatus(of, zone, today);
  if (plain) return plain;
  const next = nextShown(of, today);
  if (next) return { group: of.owner.repeat.frequency === 'none' ? 'upcoming' : 'ongoing', key: next };
  return { group: 'ended', key: lastShownOf(of, zone, ANY_DAY)?.endKey ?? timeKey(of.item.date, 0) };
});

/** Where an item stands on a day: a series under way, not yet begun, or over. */
export function manageStatus(
  item: ScheduleItem,
  events: Schedule,
  today: DateKey,
  zone: string,
): ManageStatus {
  const owner = ownerOf(item, events);
  return owner
    ? statusOf(lookup(item, owner, events, zone), zone, today)
    : { group: 'ended', key: timeKey(item.date, 0) };
}

export const manageStatuses = (
  events: Schedule,
  today: DateKey,
  zone: string,
): ReadonlyMap<string, ManageStatus> =>
  new Map(events.map((item) => [item.id, manageStatus(item, events, today, zone)]));

/** The last day on which an item begins, where it has one. */
export function lastStartDay(item: ScheduleItem, events: Schedule, zone: string): DateKey | undefined {
  const owner = ownerOf(item, events);
  return owner && lastShownOf(lookup(item, owner, events, zone), zone, ANY_DAY)?.startDay;
}
