import { firstInstance } from '../rules/schedulePatterns';
import type { ScheduleItem } from '../types';

type Schedule = readonly ScheduleItem[];

/** What a count day can be linked to: events, and a series by the id of its first part, which may be gone. */
export const linkableIds = (items: Schedule): Set<string> =>
  new Set(
    items.flatMap(({ id, itemType, seriesRootId }) => (itemType === 'event' ? [id, seriesRootId ?? id] : [])),
  );

/** The item that a link names, or what edits have left of its series once nothing of that item comes any more. */
export const linkedItem = (items: Schedule, linkedId: string | null): ScheduleItem | undefined => {
  const named = items.find(({ id }) => id === linkedId);
  if (linkedId === null || (named && firstInstance(named))) return named;
  return items.find((item) => item.seriesRootId === linkedId && firstInstance(item)) ?? named;
};
