import { type DateKey, type DayOrder, type MatterDay, matterDayDate, sortMatterDays } from '@/core';
import { intlLocale } from '@/i18n';
import { searchItems } from '@/search';

export type DaysFilter = 'all' | MatterDay['count'];

/** What a list shows, in its order and its sections. */
export interface DaySections {
  visible: readonly MatterDay[];
  pinned: readonly MatterDay[];
  active: readonly MatterDay[];
  ended: readonly MatterDay[];
}

export interface ListOptions {
  search: string;
  filter: DaysFilter;
  sort: DayOrder;
  today: DateKey;
}

/** The main list, or the archive, which knows no filter and no sections. */
export function listFor(
  days: readonly MatterDay[],
  archived: boolean,
  { search, filter, sort, today }: ListOptions,
): DaySections {
  const matches = searchItems(search, days, ['title', 'note']).filter(
    (day) => (day.archived ?? false) === archived && (archived || filter === 'all' || day.count === filter),
  );
  const visible = sortMatterDays(matches, today, sort, intlLocale);
  if (archived) return { visible, pinned: [], active: visible, ended: [] };
  const others = visible.filter(({ pinned }) => !pinned);
  const hasEnded = (day: MatterDay): boolean => day.count === 'to' && matterDayDate(day, today) < today;
  return {
    visible,
    pinned: visible.filter(({ pinned }) => pinned),
    active: others.filter((day) => !hasEnded(day)),
    ended: others.filter(hasEnded),
  };
}

/** The chosen day of a list, or its first. */
export function shownDay({ pinned, active, ended }: DaySections, id: string | null): MatterDay | undefined {
  const all = [...pinned, ...active, ...ended];
  return all.find((day) => day.id === id) ?? all[0];
}
