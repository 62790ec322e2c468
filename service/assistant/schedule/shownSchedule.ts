import type { MatterDay, ScheduleItem } from '@/core';
import { type EventCategory, withKnownCategories } from '@/data/records/categories';
import type { SyncDay } from '@/data/schemas';
import { reconcileLinks } from '@/data/state/links';
import { newLocalState } from '@/data/state/localState';
import {
  readRecoverableCategories,
  readRecoverableDays,
  readRecoverableEvents,
} from '@/data/state/recoverableLists';
import { openCloudLog } from '../../sync/cloudLog';
import type { AssistantContext } from '../assistantContext';

/** A user's schedule and days as their devices show them: a device refuses a change that rests on anything else. */
export interface ShownSchedule {
  epoch: string;
  events: readonly ScheduleItem[];
  days: readonly SyncDay[];
  categories: readonly EventCategory[];
}

/** The day as the core counts it, for which photos play no part. */
export const countedDay = ({ mediaId: _, ...day }: SyncDay): MatterDay => ({ ...day, photoUri: null });

/** Mends what devices mend when they take the cloud's data in. */
export function shownLists(
  storedEvents: readonly ScheduleItem[],
  storedDays: readonly SyncDay[],
  storedCategories: readonly EventCategory[],
): Omit<ShownSchedule, 'epoch'> {
  const categories = readRecoverableCategories([...storedCategories], []);
  const known = new Set<string | null>([null, ...categories.map(({ id }) => id)]);
  const state = newLocalState(() => 'service');
  state.events = storedEvents.map((item) => withKnownCategories(item, known));
  state.days = readRecoverableDays(storedDays.map(countedDay), []);
  reconcileLinks(state);
  const photos = new Map(storedDays.map(({ id, mediaId }) => [id, mediaId]));
  const stored = new Map(storedDays.map((day) => [day.id, day]));
  const days = state.days.flatMap(({ id, linkedEventId, revision }) => {
    const day = stored.get(id);
    return day ? { ...day, mediaId: photos.get(id) ?? null, linkedEventId, revision } : [];
  });
  return { events: readRecoverableEvents(state.events, []), days, categories };
}

export function readShownSchedule(context: AssistantContext): ShownSchedule {
  const log = openCloudLog(context);
  const events: ScheduleItem[] = [];
  const days: SyncDay[] = [];
  const categories: EventCategory[] = [];
  for (const entity of log.entities()) {
    if (entity.kind === 'event') events.push(entity.value);
    else if (entity.kind === 'day') days.push(entity.value);
    else categories.push(entity.value);
  }
  return { epoch: log.epoch, ...shownLists(events, days, categories) };
}
