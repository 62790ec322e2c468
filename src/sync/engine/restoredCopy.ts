import type { ScheduleItem } from '@/core';
import type { LocalState, SharedState } from '@/data';
import { withKnownCategories } from '@/data/records/categories';
import type { SyncCategory, SyncDay } from '@/data/schemas';
import { t } from '@/i18n';
import { copyFamily } from './savedCopies';

const LONGEST_NAME = 55;

/** An item with its reminders, all under new ids. */
function restoredItems(
  saved: ScheduleItem,
  reminders: readonly ScheduleItem[],
  createId: () => string,
  { categories, events }: SharedState,
): ScheduleItem[] {
  const known = new Set<string | null>([null, ...categories.map((category) => category.id)]);
  const isLinked = events.some(({ id, itemType }) => id === saved.linkedEventId && itemType === 'event');
  const { linkedEventId, reminderOffsetMinutes, ...own } = saved;
  const id = createId();
  const items = [
    { ...(isLinked ? saved : own), id },
    ...reminders.map((reminder) => ({ ...reminder, id: createId(), linkedEventId: id })),
  ];
  return items.map((item) => ({ ...withKnownCategories(item, known), revision: 1 }));
}

const restoredDay = ({ mediaId, ...day }: SyncDay, id: string, userId: string, state: SharedState) => {
  const photo = state.media.find((record) => record.id === mediaId && record.ownerId === userId);
  if (mediaId !== null && !photo) throw new Error(t('sync.error.restorePhotoGone'));
  const isLinked = state.events.some((event) => event.id === day.linkedEventId);
  return {
    ...day,
    id,
    revision: 1,
    linkedEventId: isLinked ? day.linkedEventId : null,
    photoUri: photo?.uri ?? null,
  };
};

const restoredCategory = (saved: SyncCategory, id: string, { categories }: SharedState): SyncCategory => {
  const taken = new Set(categories.map(({ name }) => name.toLowerCase()));
  let { name } = saved;
  for (let number = 1; taken.has(name.toLowerCase()); number++) {
    name = t('sync.restore.categoryCopy', { name: saved.name.slice(0, LONGEST_NAME), number });
  }
  return { ...saved, id, name };
};

/** Makes a new item, day or category of a saved copy, which then is gone. An event comes with its reminders. */
export function restoreSavedCopy(
  state: LocalState,
  before: SharedState,
  userId: string,
  copy: { entityId: string; at: string },
  createId: () => string,
): void {
  if (before.sourceOwnerId !== userId) throw new Error(t('sync.error.restoreChooseFirst'));
  const saved = before.conflicts.find(({ entityId, at }) => entityId === copy.entityId && at === copy.at);
  const entity = saved?.entity;
  if (!entity) throw new Error(t('sync.error.restoreGone'));
  const family = copyFamily(before.conflicts, saved);
  if (entity.kind === 'event') {
    const reminders = family.flatMap((copy) =>
      copy !== saved && copy.entity?.kind === 'event' ? [copy.entity.value] : [],
    );
    state.events = [...before.events, ...restoredItems(entity.value, reminders, createId, before)];
    state.notificationsPending = true;
  } else if (entity.kind === 'day') {
    state.days = [...before.days, restoredDay(entity.value, createId(), userId, before)];
  } else {
    state.categories = [...before.categories, restoredCategory(entity.value, createId(), before)];
  }
  state.conflicts = before.conflicts.filter((copy) => !family.includes(copy));
}
