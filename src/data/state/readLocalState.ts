import { stableStringify } from '@/core';
import { syncBatchSchema, syncEntitySchema } from '@/data/schemas';
import { type TextKey, t } from '@/i18n';
import { shareUnchanged } from '../json/copies';
import { isFilledText, isNullableText, isRecord, isText } from '../json/isRecord';
import { type Checked, readHeldCloud, readRecoverableBaseline, readRecoverableEntity } from './cloudChanges';
import {
  type AccountImport,
  type EntityKey,
  entityKey,
  type LocalState,
  type MediaRecord,
  type OutboxBatch,
  type SavedCopy,
  type SetAsideRecord,
  type SyncBinding,
} from './localState';
import {
  readRecoverableCategories,
  readRecoverableDays,
  readRecoverableEvents,
  readRecoverableReceipts,
} from './recoverableLists';
import { readRecoverableOutbox } from './recoverableOutbox';
import { asideEntityKeys, readUnreadable, setAside } from './setAside';
import { entitiesByKey } from './syncEntities';

/** The value, if it passes its check; else the whole document can't be read. */
const required = <T>(value: unknown, check: (value: unknown) => value is T, failure: TextKey): T => {
  if (!check(value)) throw new Error(t(failure));
  return value;
};

const isCount = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) >= 0;
const isBoolean = (value: unknown): value is boolean => typeof value === 'boolean';
const isList = (value: unknown): value is unknown[] => Array.isArray(value);
const isVersion = (value: unknown): value is 1 => value === 1;

const isInitialized = (value: unknown): value is LocalState['initialized'] =>
  isRecord(value) && isBoolean(value.events) && isBoolean(value.categories);

const isBinding = (value: unknown): value is SyncBinding | null =>
  value === null ||
  (isRecord(value) && isFilledText(value.userId) && isFilledText(value.epoch) && isCount(value.cursor));

const isMediaRecord = (value: unknown): value is MediaRecord =>
  isRecord(value) && isFilledText(value.id) && isFilledText(value.uri) && isNullableText(value.ownerId);

const isImport = (value: unknown): value is AccountImport | null =>
  value === null ||
  (isRecord(value) &&
    isFilledText(value.id) &&
    isFilledText(value.targetId) &&
    isFilledText(value.epoch) &&
    (value.mode === 'merge' || value.mode === 'replace') &&
    isList(value.entities) &&
    isList(value.files));

/** Reads a part that was not read before. What reading leaves as it was stays the same objects. */
const readOnce = <T extends object>(stored: object, checked: Checked, read: () => T): T => {
  const isRead = (value: object): value is T => checked.has(value);
  if (isRead(stored)) return stored;
  const result = shareUnchanged(stored, read());
  checked.add(result);
  return result;
};

const readMedia = (stored: readonly unknown[], aside: SetAsideRecord[]): MediaRecord[] =>
  stored.filter((value): value is MediaRecord => {
    if (isMediaRecord(value)) return true;
    const id = isRecord(value) && isText(value.id) ? value.id : null;
    setAside(aside, { area: 'media', id, reason: 'Saved photo record could not be read.', value });
    return false;
  });

const readImport = (stored: unknown, checked: Checked): AccountImport | null => {
  const pending = required(stored, isImport, 'sync.error.importUnreadable');
  if (pending && !checked.has(pending)) {
    for (const entity of pending.entities) syncEntitySchema.parse(entity);
    if (pending.batch) syncBatchSchema.parse(pending.batch);
    checked.add(pending);
  }
  return pending;
};

const isSavedCopy = (value: unknown): value is SavedCopy => isRecord(value);

/** The copies of superseded changes; one whose entity can't be read stays without it. */
const readSavedCopies = (stored: readonly unknown[], aside: SetAsideRecord[]): SavedCopy[] =>
  stored.flatMap((value) => {
    if (!isSavedCopy(value)) {
      setAside(aside, { area: 'conflict', id: null, reason: 'A saved record could not be read.', value });
      return [];
    }
    if (!value.entity) return [value];
    const { entity: stored, ...copy } = value;
    const entity = readRecoverableEntity('conflict', stored, aside);
    return [entity ? { ...value, entity } : copy];
  });

/** Reads the text of a stored state. Parts that can't be read are set aside; only a broken frame fails. */
export const readLocalState = (text: string): LocalState => readDocument(JSON.parse(text));

/**
 * Reads a parsed state, which it takes over: the result shares the parts that needed no repair. Those among `checked`
 * were read before and are not checked again.
 */
export const readDocument = (stored: unknown, checked: Checked = new WeakSet()): LocalState => {
  const local = 'sync.error.localDataUnreadable';
  const document = required(stored, isRecord, local);
  const frame = {
    version: required(document.version, isVersion, local),
    deviceId: required(document.deviceId, isFilledText, local),
    revision: required(document.revision, isCount, local),
    sequence: required(document.sequence, isCount, local),
    initialized: required(document.initialized, isInitialized, local),
    notificationsPending: required(document.notificationsPending, isBoolean, local),
    sourceOwnerId: required(document.sourceOwnerId, isNullableText, local),
  };
  const lists = {
    outbox: required(document.outbox, isList, local),
    media: required(document.media, isList, local),
    days: required(document.days, isList, local),
    events: required(document.events, isList, local),
    categories: required(document.categories, isList, local),
    receipts: required(document.receipts, isList, local),
  };
  if (!document.baseline) throw new Error(t(local));

  const asideBefore = readUnreadable(document.unreadable);
  const aside = [...asideBefore];
  const readList = <T>(list: unknown[], read: (list: unknown[], aside: SetAsideRecord[]) => T[]): T[] =>
    readOnce(list, checked, () => read(list, aside));
  const events = readList(lists.events, readRecoverableEvents);
  const categories = readList(lists.categories, readRecoverableCategories);
  const days = readList(lists.days, readRecoverableDays);
  const receipts = readList(lists.receipts, readRecoverableReceipts);

  const storedBaseline = required(document.baseline, isRecord, 'sync.error.metadataUnreadable');
  let pullAgain = false;
  const baseline = readOnce(storedBaseline, checked, () => {
    const { baseline, lost } = readRecoverableBaseline(storedBaseline, aside, checked);
    pullAgain ||= lost;
    return baseline;
  });
  const binding = required(document.binding ?? null, isBinding, 'sync.error.baselineUnreadable');
  const storedHeld = document.heldCloud === undefined ? {} : document.heldCloud;
  const heldRecord = required(storedHeld, isRecord, 'sync.error.metadataUnreadable');
  const heldCloud = readOnce(heldRecord, checked, () => {
    const { held, readable } = readHeldCloud(heldRecord, checked);
    pullAgain ||= readable;
    return held;
  });
  const media = readList(lists.media, readMedia);

  const entitySource = { events, categories, days, media, sourceOwnerId: frame.sourceOwnerId };
  const unsentKeys = (kept: readonly OutboxBatch[]): EntityKey[] => {
    const sent = new Set(
      kept.flatMap(({ operations }) => operations.map(({ kind, entityId }) => entityKey(kind, entityId))),
    );
    return [...entitiesByKey(entitySource)].flatMap(([key, entity]) =>
      sent.has(key) || stableStringify(entity) === stableStringify(baseline[key]?.entity ?? null)
        ? []
        : [key],
    );
  };
  // What was set aside earlier may have come back from the cloud since, and its new changes are to be sent.
  const lostKeys = asideEntityKeys(aside.slice(asideBefore.length));
  const readOutbox = (): OutboxBatch[] =>
    readRecoverableOutbox(lists.outbox, aside, lostKeys, unsentKeys, checked);
  const outbox = lostKeys.size > 0 ? readOutbox() : readOnce(lists.outbox, checked, readOutbox);

  const recovery = 'sync.error.recoveryUnreadable';
  const storedConflicts = required(document.conflicts, isList, recovery);
  const storedTrash = required(
    document.mediaTrash === undefined ? [] : document.mediaTrash,
    isList,
    recovery,
  );
  return {
    ...document,
    ...frame,
    events,
    categories,
    days,
    receipts,
    // A part of the cloud copy was lost, or can only now be read: the next pull starts from the beginning.
    binding: binding && pullAgain ? { ...binding, cursor: 0 } : binding,
    outbox,
    baseline,
    heldCloud,
    media,
    mediaTrash: readList(storedTrash, (list) => list.filter(isText)),
    import: readImport(document.import ?? null, checked),
    conflicts: readList(storedConflicts, readSavedCopies),
    unreadable: aside.length > asideBefore.length ? aside : asideBefore,
  };
};
