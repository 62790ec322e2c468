import type { PlanOperation, ScheduleItem } from '@/core';
import type { CategoryColorId, EventCategory } from '@/data';
import { scheduleIndex } from './itemLookup';

/** The events' own colours, the category's, or one colour for all. */
export type ColorChoice = 'keep' | 'default' | CategoryColorId;

/** The changes that give the selected events a category and colour; events that have both need none. */
export function categoryChangeOperations(
  events: readonly ScheduleItem[],
  selectedIds: readonly string[],
  categoryId: string | null,
  color: ColorChoice,
  categories: readonly EventCategory[],
): PlanOperation[] {
  const category = categories.find(({ id }) => id === categoryId);
  if (!category) return [];
  const { items } = scheduleIndex(events);
  return selectedIds.flatMap((id): PlanOperation[] => {
    const item = items.get(id);
    if (item?.itemType !== 'event') return [];
    const own = item.colorId ?? null;
    const usesDefault = category.colorMode === 'fixed' || color === 'default';
    const colorId = usesDefault ? null : color === 'keep' ? own : color;
    if (item.categoryId === category.id && own === colorId) return [];
    return [
      {
        id: `category-${id}`,
        action: 'update',
        target: { itemId: id, scope: 'series', occurrenceKey: item.date },
        after: { ...item, categoryId: category.id, colorId },
      },
    ];
  });
}
