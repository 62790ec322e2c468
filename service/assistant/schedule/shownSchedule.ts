import { setImmediate } from 'node:timers/promises';
import type { MatterDay, ScheduleItem } from '@/core';
import { type EventCategory, withKnownCategories } from '@/data/records/categories';
import type { SyncDay, SyncEntity } from '@/data/schemas';
import { reconcileLinks } from '@/data/state/links';
import { newLocalState } from '@/data/state/localState';
import {
  readRecoverableCategories,
  readRecoverableDays,
  readRecoverableEvents,
} from '@/data/state/recoverableLists';
import type { ServiceDatabase } from '../../database/database';
import { type CloudLog, openCloudLog } from '../../sync/cloudLog';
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

function scheduleOf(epoch: string, entities: Iterable<SyncEntity>): ShownSchedule {
  const events: ScheduleItem[] = [];
  const days: SyncDay[] = [];
  const categories: EventCategory[] = [];
  for (const entity of entities) {
    if (entity.kind === 'event') events.push(entity.value);
    else if (entity.kind === 'day') days.push(entity.value);
    else categories.push(entity.value);
  }
  return { epoch, ...shownLists(events, days, categories) };
}

interface Kept {
  revision: number;
  schedule: ShownSchedule;
}

/** The schedules read last, by their users. One holds until the user's data have another revision. */
const keptSchedules = new WeakMap<ServiceDatabase, Map<string, Kept>>();
const MOST_KEPT = 10;

function findKept({ database, userId }: AssistantContext, { epoch, revision }: CloudLog) {
  const kept = keptSchedules.get(database)?.get(userId);
  return kept?.revision === revision() && kept.schedule.epoch === epoch ? kept.schedule : undefined;
}

function keep(
  { database, userId }: AssistantContext,
  revision: number,
  schedule: ShownSchedule,
): ShownSchedule {
  const kept = keptSchedules.get(database) ?? new Map<string, Kept>();
  kept.delete(userId);
  kept.set(userId, { revision, schedule });
  const [oldest] = kept.keys();
  if (kept.size > MOST_KEPT && oldest) kept.delete(oldest);
  keptSchedules.set(database, kept);
  return schedule;
}

export function readShownSchedule(context: AssistantContext): ShownSchedule {
  const log = openCloudLog(context);
  return findKept(context, log) ?? keep(context, log.revision(), scheduleOf(log.epoch, log.entities()));
}

const STEP = 100;

/** Reads a schedule ahead in small steps, between which other requests are answered. */
export async function readScheduleAhead(context: AssistantContext): Promise<void> {
  const log = openCloudLog(context);
  if (findKept(context, log)) return;
  const entities: SyncEntity[] = [];
  for (const entity of log.entities()) {
    entities.push(entity);
    if (entities.length % STEP === 0) await setImmediate();
  }
  const categories = entities.flatMap(({ kind, value }) => (kind === 'category' ? [value] : []));
  for (let start = 0; start < entities.length; start += STEP) {
    const step = entities.slice(start, start + STEP);
    // What was found good once is not checked again with the whole list.
    shownLists(
      step.flatMap(({ kind, value }) => (kind === 'event' ? [value] : [])),
      [],
      categories,
    );
    await setImmediate();
  }
  keep(context, log.revision(), scheduleOf(log.epoch, entities));
}
