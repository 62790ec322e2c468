import type { ScheduleLanding } from '@/items';

export interface SavedItem {
  id: string;
  date: string;
}

/** Whether changes that wait to be shown lead to one of these items; those of an earlier save may wait with them. */
export function leadsTo(
  landing: Pick<ScheduleLanding, 'phase' | 'anchor'> | null,
  items: readonly SavedItem[],
): boolean {
  if (landing?.phase !== 'hold') return false;
  const { id, linkedEventId } = landing.anchor;
  return items.some((item) => item.id === id || item.id === linkedEventId);
}
