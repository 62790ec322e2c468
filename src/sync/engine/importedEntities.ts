import { linkableIds, type ScheduleItem } from '@/core';
import {
  type AccountImport,
  type EntityKey,
  entityKey,
  localEntities,
  type MediaRecord,
  mapCategoryIds,
  normalizedCategoryName,
  type SharedState,
} from '@/data';
import type { SyncCategory, SyncDay, SyncEntity } from '@/data/schemas';
import { t } from '@/i18n';
import { type CloudSnapshot, liveEntities } from './cloudSnapshot';

export interface ImportTarget {
  userId: string;
  mode: AccountImport['mode'];
  cloud: Pick<CloudSnapshot, 'changes'>;
  /** Whether the account's cloud data were ever used: then their ids are taken. */
  isInitialized: boolean;
  id: () => string;
}

/** The device's photos, with a record for each that a day shows. */
export function recordedMedia(
  { days, media, sourceOwnerId }: Pick<SharedState, 'days' | 'media' | 'sourceOwnerId'>,
  id: () => string,
): readonly MediaRecord[] {
  const known = new Set(media.flatMap(({ uri, ownerId }) => (ownerId === sourceOwnerId ? [uri] : [])));
  const missing = new Set(
    days.flatMap(({ photoUri }) => (photoUri && !known.has(photoUri) ? [photoUri] : [])),
  );
  if (missing.size === 0) return media;
  return [...media, ...[...missing].map((uri) => ({ id: id(), uri, ownerId: sourceOwnerId }))];
}

/**
 * The device's data as they are sent to another account: under new ids that lead to one another, without the categories
 * that the account has under the same names.
 */
export function importedEntities(
  state: SharedState,
  { userId, mode, cloud, isInitialized, id }: ImportTarget,
): Pick<AccountImport, 'entities' | 'files'> {
  const taken = localEntities(state).filter(({ kind }) => mode === 'merge' || kind === 'category');
  const accountCategories = liveEntities(cloud).flatMap(({ kind, value }) =>
    kind === 'category' ? [value] : [],
  );
  const keepsIds = state.sourceOwnerId === null && !isInitialized;

  const namedIds = new Map(accountCategories.map(({ id, name }) => [normalizedCategoryName(name), id]));
  const newIds = new Map<EntityKey, string>();
  for (const { kind, value } of taken) {
    const ownId = keepsIds ? value.id : id();
    const name = kind === 'category' ? normalizedCategoryName(value.name) : undefined;
    const newId = (name !== undefined && namedIds.get(name)) || ownId;
    newIds.set(entityKey(kind, value.id), newId);
    if (name !== undefined) namedIds.set(name, newId);
  }
  const newIdOf = (kind: string, oldId: string | null | undefined): string | undefined =>
    oldId ? newIds.get(entityKey(kind, oldId)) : undefined;

  const sentIds = new Set(accountCategories.map((category) => category.id));
  const categoryEntities = (category: SyncCategory): SyncEntity[] => {
    const newId = newIdOf('category', category.id) ?? category.id;
    if (sentIds.has(newId)) return [];
    sentIds.add(newId);
    return [{ kind: 'category', value: { ...category, id: newId } }];
  };

  const movedItem = (item: ScheduleItem): ScheduleItem => {
    const { linkedEventId, seriesRootId, ...own } = mapCategoryIds(
      item,
      (old) => newIdOf('category', old) ?? null,
    );
    const newLink = newIdOf('event', linkedEventId);
    // The parts of a split series know one another by it, also when the first of them is gone.
    const newRoot = newIdOf('event', seriesRootId) ?? seriesRootId;
    return {
      ...own,
      id: newIdOf('event', item.id) ?? item.id,
      ...(newLink !== undefined && { linkedEventId: newLink }),
      ...(newRoot !== undefined && { seriesRootId: newRoot }),
    };
  };

  const photoFiles = new Map<string, MediaRecord>();
  const newMediaId = (mediaId: string): string => {
    const uri = state.media.find((record) => record.id === mediaId)?.uri;
    if (uri === undefined) throw new Error(t('sync.error.photoMissing'));
    const file = photoFiles.get(uri) ?? { id: id(), uri, ownerId: userId };
    photoFiles.set(uri, file);
    return file.id;
  };
  const linkable = linkableIds(state.events);
  const movedDay = (day: SyncDay): SyncDay => ({
    ...day,
    id: newIdOf('day', day.id) ?? day.id,
    linkedEventId:
      newIdOf('event', day.linkedEventId) ??
      (day.linkedEventId && linkable.has(day.linkedEventId) ? day.linkedEventId : null),
    mediaId: day.mediaId === null ? null : newMediaId(day.mediaId),
  });

  const entities = taken.flatMap(({ kind, value }): SyncEntity[] => {
    if (kind === 'category') return categoryEntities(value);
    return kind === 'event' ? [{ kind, value: movedItem(value) }] : [{ kind, value: movedDay(value) }];
  });
  return { entities, files: [...photoFiles.values()] };
}
