import {
  addDays,
  type DateKey,
  displayOccurrencesForDate,
  isDateKey,
  nextRepeatInstances,
  type Occurrence,
  type OccurrenceKey,
  occurrenceKeyDate,
  reminderTiming,
  type ScheduleItem,
} from '@/core';
import { minuteOffset } from '../hourGrid';
import { compareShownDays, reminderDays, SPANS_BEFORE_END } from '../landing';

const FORWARD = 64;
const MOST_BEFORE_END = 512;
/** How far an occurrence may show from its date by the difference of zones and by running past midnight. */
const WIDENING = [-2, -1, 0, 1, 2];
const REFERENCE_REACH = 9;

/** The hour grid's scroll offset that shows an occurrence. */
export const scheduleFocusOffset = (occurrence: Occurrence, hourHeight: number): number =>
  occurrence.allDay ? 0 : minuteOffset(occurrence.displayStartMinute, hourHeight);

const pairs = new WeakMap<ScheduleItem, ScheduleItem[]>();

/** The item with the event it is linked to, always the same list: the core keeps its answers by list. */
function itemWithSource(item: ScheduleItem, source: ScheduleItem): ScheduleItem[] {
  const kept = pairs.get(item);
  if (kept?.[0] === source) return kept;
  const list = source === item ? [item] : [source, item];
  pairs.set(item, list);
  return list;
}

const findItem = (schedule: readonly ScheduleItem[], id: string | undefined): ScheduleItem | undefined =>
  id === undefined ? undefined : schedule.find((item) => item.id === id);

const firstFrom = (occurrences: readonly Occurrence[], from: DateKey): Occurrence | null =>
  occurrences.find(({ displayDate }) => displayDate >= from) ?? occurrences.at(-1) ?? null;

/** The dates on which an item may begin, around the given one, at the ends of its rule and where it was moved. */
function candidateDates(item: ScheduleItem, source: ScheduleItem, from: DateKey): Set<DateKey> {
  const { date, repeat } = source;
  const offset = item.reminderOffsetMinutes;
  const dates = new Set([from, item.date, date]);
  const reminderDate = (start: DateKey, minute: number): void => {
    if (offset !== undefined) dates.add(reminderTiming(start, minute, offset).date);
  };

  const instances = [
    ...nextRepeatInstances(date, repeat, source, addDays(from, reminderDays(item) - 2), FORWARD),
    ...nextRepeatInstances(date, repeat, source, date, repeat.count ?? 1).slice(-FORWARD),
  ];
  if (repeat.until !== undefined && repeat.until < from) {
    for (const span of SPANS_BEFORE_END) {
      const start = addDays(repeat.until, -span);
      const last = nextRepeatInstances(date, repeat, source, start, MOST_BEFORE_END);
      instances.push(...last);
      if (last.length > 0) break;
    }
  }
  for (const instance of instances) {
    const patch = source.exceptions?.[instance.key]?.patch;
    dates.add(instance.date);
    reminderDate(patch?.date ?? instance.date, patch?.startMinute ?? instance.startMinute);
  }
  for (const { patch } of Object.values(source.exceptions ?? {})) {
    if (!patch?.date) continue;
    dates.add(patch.date);
    reminderDate(patch.date, patch.startMinute ?? source.startMinute);
  }
  for (const { patch } of Object.values(item.exceptions ?? {})) {
    if (patch?.date) dates.add(patch.date);
  }
  return dates;
}

/**
 * The occurrence of an item to show: the first on or after a date, else the latest one found. The id of a
 * series that was split stands for all its parts, unless the whole series isn't asked for.
 */
export function linkedScheduleOccurrence(
  schedule: readonly ScheduleItem[],
  itemId: string,
  from: DateKey,
  zone: string,
  wholeSeries = true,
): Occurrence | null {
  const item = findItem(schedule, itemId);
  const root = item?.seriesRootId ?? itemId;
  if (wholeSeries && itemId === root) {
    const family = schedule.filter(({ id, seriesRootId }) => id === root || seriesRootId === root);
    if (family.length > 1) {
      const found = family.flatMap(
        ({ id }) => linkedScheduleOccurrence(schedule, id, from, zone, false) ?? [],
      );
      return firstFrom(found.sort(compareShownDays), from);
    }
  }
  if (!item) return null;

  const source = findItem(schedule, item.linkedEventId) ?? item;
  const list = itemWithSource(item, source);
  const days = new Set<DateKey>();
  for (const date of candidateDates(item, source, from)) {
    for (const shift of WIDENING) days.add(addDays(date, shift));
  }
  const startingOn = (date: DateKey): Occurrence[] =>
    displayOccurrencesForDate(list, date, zone).filter(
      ({ id, displayContinued }) => id === itemId && !displayContinued,
    );
  // Walking away from the date, the first day with an occurrence holds the answer.
  // The year 9999 has no days after it.
  const sorted = [...days].filter(isDateKey).sort();
  for (const date of sorted.filter((day) => day >= from)) {
    const [first] = startingOn(date);
    if (first) return first;
  }
  for (const date of sorted.filter((day) => day < from).reverse()) {
    const last = startingOn(date).at(-1);
    if (last) return last;
  }
  return null;
}

/** The occurrence of an item that a key names, wherever it was moved. */
export function scheduleReferenceOccurrence(
  schedule: readonly ScheduleItem[],
  itemId: string,
  key: OccurrenceKey,
  zone: string,
): Occurrence | null {
  const item = findItem(schedule, itemId);
  if (!item) return null;
  const source = findItem(schedule, item.linkedEventId) ?? item;
  const list = itemWithSource(item, source);
  const moved = [item, source].flatMap(({ exceptions }) =>
    Object.values(exceptions ?? {}).flatMap(({ patch }) => (patch?.date ? [patch.date] : [])),
  );
  const keyOf = (occurrence: Occurrence): string => occurrence.occurrenceKey || occurrence.occurrenceDate;
  const searched = new Set<DateKey>();
  for (const candidate of new Set([occurrenceKeyDate(key), item.date, ...moved])) {
    for (let distance = 0; distance <= REFERENCE_REACH; distance++) {
      for (const date of [addDays(candidate, distance), addDays(candidate, -distance)]) {
        if (searched.has(date) || !isDateKey(date)) continue;
        searched.add(date);
        const found = displayOccurrencesForDate(list, date, zone).find(
          (each) => each.id === itemId && !each.displayContinued && keyOf(each) === key,
        );
        if (found) return found;
      }
    }
  }
  return null;
}
