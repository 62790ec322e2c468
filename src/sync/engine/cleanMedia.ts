import { asidePhotoReferences, type LocalState, type MediaRecord, type SharedState } from '@/data';
import { cloudPhotos, photosOf } from './photoTransfer';
import type { SyncTools, UserAccess } from './syncTools';

/** How long a photo that nothing refers to is kept: a deletion may be undone. */
const KEPT_MS = 24 * 60 * 60 * 1000;

/** Whether a day or a set-aside record still shows a file. */
const fileUse = ({ days, unreadable }: SharedState): ((uri: string) => boolean) => {
  const shown = new Set(days.map(({ photoUri }) => photoUri));
  const { uris } = asidePhotoReferences(unreadable);
  return (uri) => shown.has(uri) || uris.has(uri);
};

/** Whether something refers to a photo, on the device, in the cloud or on the way there. */
function photoUse(state: SharedState): (record: MediaRecord) => boolean {
  const { baseline, outbox, import: pending, conflicts, unreadable, sourceOwnerId } = state;
  const isShown = fileUse(state);
  const aside = asidePhotoReferences(unreadable).mediaIds;
  const unsent = photosOf(outbox.flatMap(({ operations }) => operations.map(({ entity }) => entity)));
  const copies = photosOf(conflicts.map(({ entity }) => entity));
  const imported = new Set(pending?.files.map(({ id }) => id));
  const inCloud = cloudPhotos(baseline);
  const used = [aside, unsent, copies, imported, inCloud];
  return ({ id, uri, ownerId }) =>
    used.some((ids) => ids.has(id)) || (ownerId === sourceOwnerId && isShown(uri));
}

/** Marks the photos that went out of use, and drops those that have been so for a day. */
export function dropUnusedMedia(state: LocalState, before: SharedState, now: Date): void {
  const isUsed = photoUse(before);
  const kept = before.media.flatMap((record): MediaRecord[] => {
    const { unreferencedAt, ...plain } = record;
    if (isUsed(record)) return [unreferencedAt === undefined ? record : plain];
    if (unreferencedAt === undefined) return [{ ...record, unreferencedAt: now.toISOString() }];
    return now.getTime() - Date.parse(unreferencedAt) < KEPT_MS ? [record] : [];
  });
  if (kept.length === before.media.length && kept.every((record, index) => record === before.media[index])) {
    return;
  }
  state.media = kept;
  const isShown = fileUse(before);
  const keptFiles = new Set(kept.map(({ uri }) => uri));
  const dropped = before.media.filter(({ uri }) => !keptFiles.has(uri) && !isShown(uri));
  if (dropped.length > 0) state.mediaTrash = [...before.mediaTrash, ...dropped.map(({ uri }) => uri)];
}

/** When a record first becomes due for dropping; never for a state without unused photos. */
const nextDrop = ({ media }: SharedState): number =>
  Math.min(
    ...media.map(({ unreferencedAt }) => (unreferencedAt ? Date.parse(unreferencedAt) + KEPT_MS : Infinity)),
  );

/** States in which nothing was left to clean. */
const cleanStates = new WeakSet<SharedState>();

/** Lets go of the photos that nothing uses any more. */
export async function cleanMedia(tools: SyncTools, access: UserAccess): Promise<void> {
  const found = await tools.read(access);
  const now = new Date();
  if (cleanStates.has(found) && now.getTime() < nextDrop(found)) return;
  if (found.media.length > 0) {
    await tools.transaction(access, (state, before) => dropUnusedMedia(state, before, now));
  }
  const { discardPhoto } = tools.d;
  const state = await tools.read(access);
  if (discardPhoto) {
    const isShown = fileUse(state);
    for (const uri of new Set(state.mediaTrash)) {
      // A day that was deleted may have come back with its photo.
      const isUsed = isShown(uri) || state.media.some((record) => record.uri === uri);
      try {
        if (!isUsed) await discardPhoto(uri);
        await tools.transaction(access, (next, before) => {
          next.mediaTrash = before.mediaTrash.filter((waiting) => waiting !== uri);
        });
      } catch {
        // It waits for a later run.
      }
    }
  }
  const cleaned = await tools.read(access);
  if (!discardPhoto || cleaned.mediaTrash.length === 0) cleanStates.add(cleaned);
}
