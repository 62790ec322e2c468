import { LocalPhotoUnavailableError, type LocalState, type MediaRecord, type SharedState } from '@/data';
import type { SyncEntity } from '@/data/schemas';
import { t } from '@/i18n';
import type { SyncTools, UserAccess } from './syncTools';

/** The photos of the days among some entities, each once. */
export const photosOf = (entities: Iterable<SyncEntity | null | undefined>): Set<string> => {
  const ids = new Set<string>();
  for (const entity of entities) {
    if (entity?.kind === 'day' && entity.value.mediaId !== null) ids.add(entity.value.mediaId);
  }
  return ids;
};

/** Sends the photos that the service lacks, one after another. */
export async function upload(
  tools: SyncTools,
  access: UserAccess,
  media: readonly MediaRecord[],
  entities: Iterable<SyncEntity | null>,
): Promise<void> {
  const { readPhoto, transport } = tools.d;
  for (const mediaId of photosOf(entities)) {
    const record = media.find(({ id, ownerId }) => id === mediaId && ownerId === access.userId);
    if (!record) throw new LocalPhotoUnavailableError();
    const { base64, bytes, sha256 } = await readPhoto(record.uri);
    const descriptor = { mediaId, contentType: 'image/jpeg', bytes, sha256 } as const;
    const { ready } = await tools.request(access, (signal) => transport.prepare(descriptor, signal));
    if (!ready) await tools.request(access, (signal) => transport.upload(mediaId, base64, signal));
  }
}

const baselinePhotos = new WeakMap<SharedState['baseline'], Set<string>>();

/** The photos of the days that the cloud holds; found once for each copy of the cloud. */
export function cloudPhotos(baseline: SharedState['baseline']): Set<string> {
  const known = baselinePhotos.get(baseline);
  if (known) return known;
  const photos = photosOf(Object.values(baseline).map(({ entity }) => entity));
  baselinePhotos.set(baseline, photos);
  return photos;
}

/** Puts a photo record in the place of an older one of the same photo. */
const rememberPhoto = (state: LocalState, before: SharedState, record: MediaRecord): void => {
  state.media = [...before.media.filter(({ id }) => id !== record.id), record];
};

/**
 * Fetches the photos that the device lacks, one after another; tells whether there were any. Each is remembered at
 * once: a connection that breaks at the last of fifty must not cost the others. What can't wait for them is done first.
 */
export async function files(
  tools: SyncTools,
  access: UserAccess,
  photos: ReadonlySet<string>,
  known: readonly MediaRecord[],
  doFirst?: () => Promise<void>,
): Promise<boolean> {
  if (photos.size === 0) return false;
  const { hasPhoto, savePhoto, transport } = tools.d;
  const records = new Map(
    known.flatMap((record) => (record.ownerId === access.userId ? [[record.id, record]] : [])),
  );
  let isAnyNew = false;
  for (const mediaId of photos) {
    const record = records.get(mediaId);
    if (record && (!hasPhoto || (await hasPhoto(record.uri)))) continue;
    if (!isAnyNew) await doFirst?.();
    const { descriptor, base64 } = await tools.request(access, (signal) =>
      transport.download(mediaId, signal),
    );
    if (descriptor.mediaId !== mediaId) throw new Error(t('sync.error.photoIdentity'));
    const uri = await savePhoto(base64, descriptor);
    await tools.transaction(access, (state, before) =>
      rememberPhoto(state, before, { id: mediaId, uri, ownerId: access.userId }),
    );
    isAnyNew = true;
  }
  tools.guard(access);
  return isAnyNew;
}
