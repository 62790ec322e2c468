import { type DateKey, occurrenceNear, type ScheduleItem, seriesOf } from '@/core';

/** What edits "from here on" have left of a series to one of its items. */
export interface SeriesPart {
  /** Its first day, if other occurrences of the series came before. */
  from?: DateKey;
  /** The day from which another item has the series. */
  until?: DateKey;
}

/** Where the part of a series begins and ends that an item holds. */
export function seriesPart(
  items: readonly ScheduleItem[],
  item: ScheduleItem | null | undefined,
  zone: string,
): SeriesPart {
  if (!item) return {};
  const others = items.filter((other) => other.id !== item.id && seriesOf(other) === seriesOf(item));
  if (others.length === 0) return {};
  const firstDay = ({ id, date }: ScheduleItem) => occurrenceNear(items, id, date, zone)?.displayDate;
  const own = firstDay(item);
  if (!own) return {};
  const days = others.flatMap((other) => firstDay(other) ?? []).sort();
  return {
    from: days.some((day) => day < own) ? own : undefined,
    until: days.find((day) => day > own),
  };
}
