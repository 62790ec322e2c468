import type { AccountImport, LocalState, SharedState } from '@/data';
import { type SyncOperation, type SyncStatusReply, syncBatchSchema } from '@/data/schemas';
import { t } from '@/i18n';
import { type CloudSnapshot, liveEntities, snapshot } from './cloudSnapshot';
import { importedEntities, recordedMedia } from './importedEntities';
import type { SyncTools, UserAccess } from './syncTools';

const MOST_BYTES = 28 * 1024 * 1024;
const MOST_ENTITIES = 10_000;

const isTooLong = (text: string): boolean =>
  // A character takes three bytes at most.
  text.length * 3 > MOST_BYTES && new TextEncoder().encode(text).length > MOST_BYTES;

const isUnchanged = (read: SharedState, now: SharedState): boolean =>
  read.categories === now.categories && read.events === now.events && read.days === now.days;

/** The device's entities as one batch for the account; null when there are none. */
function importBatch(
  state: LocalState,
  before: SharedState,
  entities: AccountImport['entities'],
  cloud: CloudSnapshot,
  id: () => string,
): AccountImport['batch'] {
  if (entities.length === 0) return null;
  const clientModifiedAt = new Date().toISOString();
  const operations = entities.map(
    (entity, index): SyncOperation => ({
      operationId: id(),
      entityId: entity.value.id,
      kind: entity.kind,
      action: 'upsert',
      entity,
      baseRevision: 0,
      predecessorId: null,
      deviceSequence: before.sequence + index + 1,
      clientModifiedAt,
    }),
  );
  state.sequence = before.sequence + operations.length;
  const batch = { batchId: id(), operations };
  const isTooLarge =
    !syncBatchSchema.safeParse(batch).success ||
    isTooLong(JSON.stringify(batch)) ||
    liveEntities(cloud).length + entities.length > MOST_ENTITIES;
  if (isTooLarge) throw new Error(t('sync.error.mergeTooLarge'));
  return batch;
}

/** Every photo must be readable before anything is written. */
async function checkPhotos(tools: SyncTools, access: UserAccess, { days }: SharedState): Promise<void> {
  for (const uri of new Set(days.map(({ photoUri }) => photoUri))) {
    if (!uri) continue;
    await tools.d.readPhoto(uri);
    tools.guard(access);
  }
}

/**
 * Writes down what becomes of the device's data under the account. From then on it can be finished, also after the app
 * was ended; until then the device keeps its data and refuses edits.
 */
export async function prepareImport(
  tools: SyncTools,
  access: UserAccess,
  { epoch, initialized }: SyncStatusReply,
  mode: AccountImport['mode'],
  known?: CloudSnapshot,
): Promise<void> {
  const { id } = tools.d;
  const { userId } = access;
  const cloud = known ?? (await snapshot(tools, access, epoch));
  const read = await tools.read(access);
  if (mode === 'merge') await checkPhotos(tools, access, read);
  await tools.transaction(access, (state, before) => {
    if (!isUnchanged(read, before)) throw new Error(t('sync.error.localChanged'));
    if (before.import) throw new Error(t('sync.error.importInProgress'));
    const media = recordedMedia(before, id);
    if (media !== before.media) state.media = [...media];
    const { entities, files } = importedEntities(
      { ...before, media },
      { userId, mode, cloud, isInitialized: initialized, id },
    );
    state.import = {
      id: id(),
      targetId: userId,
      epoch,
      localRevision: before.revision,
      mode,
      entities,
      files,
      cursor: cloud.waterline,
      batch: importBatch(state, before, entities, cloud, id),
    };
  });
}
