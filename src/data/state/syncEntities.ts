import { dayBackgrounds, dayDecorations, dayIcons, type MatterDay } from '@/core';
import { type SyncDay, type SyncEntity, syncDaySchema } from '@/data/schemas';
import { type EntityKey, entityKey, type SharedState } from './localState';

type DayWithMedia = Omit<MatterDay, 'photoUri'> & { mediaId: string | null };

const among = (values: readonly string[], value: string | null | undefined): boolean =>
  value === null || value === undefined || values.includes(value);

const isSyncDay = (day: DayWithMedia): day is DayWithMedia & SyncDay =>
  among(dayBackgrounds, day.background) && among(dayIcons, day.icon) && among(dayDecorations, day.decoration);

export type EntitySource = Pick<SharedState, 'categories' | 'events' | 'days' | 'media' | 'sourceOwnerId'>;

/** The user's categories, items and days as sync knows them: days name their photo by its media id. */
export const localEntities = (state: EntitySource): SyncEntity[] => {
  const mediaIds = new Map<string, string>();
  for (const { id, uri, ownerId } of state.media) {
    if (ownerId === state.sourceOwnerId && !mediaIds.has(uri)) mediaIds.set(uri, id);
  }
  const syncDay = ({ photoUri, ...day }: MatterDay): SyncDay => {
    const entity = { ...day, mediaId: (photoUri !== null && mediaIds.get(photoUri)) || null };
    return isSyncDay(entity) ? entity : syncDaySchema.parse(entity);
  };
  return [
    ...state.categories.map((value): SyncEntity => ({ kind: 'category', value })),
    ...state.events.map((value): SyncEntity => ({ kind: 'event', value })),
    ...state.days.map((day): SyncEntity => ({ kind: 'day', value: syncDay(day) })),
  ];
};

export const entitiesByKey = (state: EntitySource): Map<EntityKey, SyncEntity> =>
  new Map(localEntities(state).map((entity) => [entityKey(entity.kind, entity.value.id), entity]));
