import type { ScheduleItem } from '../types';

type Schedule = readonly ScheduleItem[];

/** What a count day can be linked to: events, and a series by the id of its first part, which may be gone. */
export const linkableIds = (items: Schedule): Set<string> =>
  new Set(
    items.flatMap(({ id, itemType, seriesRootId }) => (itemType === 'event' ? [id, seriesRootId ?? id] : [])),
  );

/** The item that a link names, or what an edit "from here on" has left of its series. */
export const linkedItem = (items: Schedule, linkedId: string | null): ScheduleItem | undefined =>
  items.find(({ id }) => id === linkedId) ??
  items.find(({ seriesRootId }) => seriesRootId !== undefined && seriesRootId === linkedId);
