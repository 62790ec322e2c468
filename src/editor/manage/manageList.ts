import type { DateKey, ScheduleItem } from '@/core';
import type { EventCategory } from '@/data';
import { dateLabel, t } from '@/i18n';
import type { ManageFilters } from './manageFilters';
import type { ManageGroup } from './manageGroups';

export type Selection = Readonly<Record<string, boolean>>;

/** Selects all visible items, or none of them when all were; the others stay as they are. */
export function toggledAll(selection: Selection, visible: readonly ScheduleItem[]): Selection {
  const selected = !isAllSelected(selection, visible);
  return { ...selection, ...Object.fromEntries(visible.map(({ id }) => [id, selected])) };
}

export const isAllSelected = (selection: Selection, visible: readonly ScheduleItem[]): boolean =>
  visible.length > 0 && visible.every(({ id }) => selection[id]);

/** The first items of a list that is drawn as far as the user has scrolled. */
export function firstOf(groups: readonly ManageGroup[], count: number): ManageGroup[] {
  let left = count;
  return groups.flatMap(({ group, items }) => {
    const shown = items.slice(0, Math.max(0, left));
    left -= items.length;
    return shown.length > 0 ? [{ group, items: shown }] : [];
  });
}

export interface ActiveFilter {
  id: string;
  label: string;
  /** The filters without this one. */
  rest: ManageFilters;
}

const shortDate = (date: DateKey): string => dateLabel(date, { month: 'short', day: 'numeric' });

function rangeLabel({ from, to }: ManageFilters): string {
  if (from && to) return t('manage.range.between', { from: shortDate(from), to: shortDate(to) });
  return from
    ? t('manage.range.from', { date: shortDate(from) })
    : t('manage.range.through', { date: shortDate(to) });
}

/** The filters in force, each with what taking it away leaves. */
export function activeFilters(filters: ManageFilters, categories: readonly EventCategory[]): ActiveFilter[] {
  const { source, relationship, categories: chosen, from, to } = filters;
  const active: ActiveFilter[] = [];
  if (source !== 'all') {
    const label = source === 'ai' ? t('manage.chip.sourceAi') : t('manage.chip.sourceManual');
    active.push({ id: 'source', label, rest: { ...filters, source: 'all' } });
  }
  if (relationship !== 'all') {
    const label = relationship === 'linked' ? t('manage.chip.linked') : t('manage.chip.independent');
    active.push({ id: 'relationship', label, rest: { ...filters, relationship: 'all' } });
  }
  for (const id of chosen) {
    const label =
      categories.find((category) => category.id === id)?.name ?? t('manage.chip.categoryFallback');
    active.push({ id, label, rest: { ...filters, categories: chosen.filter((other) => other !== id) } });
  }
  if (from || to)
    active.push({ id: 'dates', label: rangeLabel(filters), rest: { ...filters, from: '', to: '' } });
  return active;
}
