import { stableStringify } from '@/core';
import { syncBatchSchema, syncEntitySchema } from '@/data/schemas';
import { t } from '@/i18n';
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
const required = <T>(value: unknown, check: (value: unknown) => value is T, failure: string): T => {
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

const readOnce = <T>(list: unknown[], checked: Checked, read: (list: unknown[]) => T[]): T[] => {
  const isRead = (value: unknown[]): value is T[] => checked.has(value);
  if (isRead(list)) return list;
  const result = read(list);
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

  const aside = [...readUnreadable(document.unreadable)];
  const asideBefore = aside.length;
  const events = readOnce(lists.events, checked, (list) => readRecoverableEvents(list, aside));
  const categories = readOnce(lists.categories, checked, (list) => readRecoverableCategories(list, aside));
  const days = readOnce(lists.days, checked, (list) => readRecoverableDays(list, aside));
  const receipts = readOnce(lists.receipts, checked, (list) => readRecoverableReceipts(list, aside));

  const storedBaseline = required(document.baseline, isRecord, 'sync.error.metadataUnreadable');
  const { baseline, lost } = readRecoverableBaseline(storedBaseline, aside, checked);
  const binding = required(document.binding ?? null, isBinding, 'sync.error.baselineUnreadable');
  const storedHeld = document.heldCloud === undefined ? {} : document.heldCloud;
  const { held, readable } = readHeldCloud(
    required(storedHeld, isRecord, 'sync.error.metadataUnreadable'),
    checked,
  );
  const media = readMedia(lists.media, aside);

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
  const lostKeys = asideEntityKeys(aside.slice(asideBefore));
  const outbox = readRecoverableOutbox(lists.outbox, aside, lostKeys, unsentKeys, checked);

  const recovery = 'sync.error.recoveryUnreadable';
  const storedConflicts = required(document.conflicts, isList, recovery);
  const mediaTrash = required(
    document.mediaTrash === undefined ? [] : document.mediaTrash,
    isList,
    recovery,
  ).filter(isText);
  return {
    ...document,
    ...frame,
    events,
    categories,
    days,
    receipts,
    // A part of the cloud copy was lost, or can only now be read: the next pull starts from the beginning.
    binding: binding && (lost || readable) ? { ...binding, cursor: 0 } : binding,
    outbox,
    baseline,
    heldCloud: held,
    media,
    mediaTrash,
    import: readImport(document.import ?? null, checked),
    conflicts: readSavedCopies(storedConflicts, aside),
    unreadable: aside,
  };
};
