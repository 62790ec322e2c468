import type { z } from 'zod';
import {
  type SyncChange,
  type SyncEntity,
  syncChangeSchema,
  syncEntitySchema,
  syncIdSchema,
  syncRevisionSchema,
} from '@/data/schemas';
import { isRecord, isText } from '../json/isRecord';
import { sameJson } from '../json/sameJson';
import { clone, type EntityKey, entityKey, type SetAsideRecord } from './localState';
import { repairEntity } from './repairs';
import { setAside, storedId } from './setAside';

export type CloudChange = { change: SyncChange } | { held: { key: EntityKey; raw: unknown } };

const entityKindPattern = /^[a-z][a-z0-9-]{0,39}$/;
const CHANGE_ATTEMPTS = 8;

const fieldAt = (value: unknown, path: readonly PropertyKey[]): unknown =>
  path.reduce<unknown>((part, name) => {
    if (Array.isArray(part)) return part[Number(name)];
    return isRecord(part) ? part[String(name)] : undefined;
  }, value);

/** Deletes the fields that strict records refused; returns whether there were any. */
const removeUnknownFields = (value: unknown, issues: readonly z.core.$ZodIssue[]): boolean => {
  let removed = false;
  for (const issue of issues) {
    if (issue.code !== 'unrecognized_keys') continue;
    const record = fieldAt(value, issue.path);
    if (!isRecord(record)) continue;
    for (const name of issue.keys) {
      removed ||= name in record;
      delete record[name];
    }
  }
  return removed;
};

/**
 * Reads a pulled cloud change. One that a newer version wrote is read without the fields that are unknown here, or
 * is to be held as it was received. Null for one that names no entity.
 */
export const readCloudChange = (raw: unknown): CloudChange | null => {
  const read = syncChangeSchema.safeParse(raw);
  if (read.success) return { change: read.data };
  if (!isRecord(raw) || !isText(raw.kind) || !entityKindPattern.test(raw.kind)) return null;
  const id = syncIdSchema.safeParse(raw.entityId);
  if (!id.success || !syncRevisionSchema.min(1).safeParse(raw.revision).success) return null;

  const copy = clone(raw);
  copy.entity = repairEntity(copy.entity);
  for (let attempt = 0; attempt < CHANGE_ATTEMPTS; attempt++) {
    const repaired = syncChangeSchema.safeParse(copy);
    if (repaired.success) return { change: repaired.data };
    if (!removeUnknownFields(copy, repaired.error.issues)) break;
  }
  return { held: { key: entityKey(raw.kind, id.data), raw } };
};

/** Stored values that were read before, and that nothing can have altered since: their reading ends as it did. */
export type Checked = WeakSet<object>;

/** The held changes that still can't be read, and whether any of the others can be now. */
export const readHeldCloud = (
  stored: Readonly<Record<EntityKey, unknown>>,
  checked: Checked = new WeakSet(),
): { held: Record<EntityKey, unknown>; readable: boolean } => {
  const held: Record<EntityKey, unknown> = {};
  let readable = false;
  for (const [key, raw] of Object.entries(stored)) {
    if (!isRecord(raw)) continue;
    const read = checked.has(raw) ? { held: { key, raw } } : readCloudChange(raw);
    if (!read) continue;
    if ('change' in read) {
      readable = true;
    } else if (read.held.key === key) {
      held[key] = raw;
      checked.add(raw);
    }
  }
  return { held, readable };
};

/** The readable part of the baseline, and whether any entry had to be set aside. */
export const readRecoverableBaseline = (
  stored: Readonly<Record<EntityKey, unknown>>,
  aside: SetAsideRecord[],
  checked: Checked = new WeakSet(),
): { baseline: Record<EntityKey, SyncChange>; lost: boolean } => {
  const baseline: Record<EntityKey, SyncChange> = {};
  let lost = false;
  const isChange = (value: unknown): value is SyncChange =>
    isRecord(value) && (checked.has(value) || syncChangeSchema.safeParse(value).success);
  const repairedChange = (value: unknown): unknown => {
    if (!isRecord(value) || checked.has(value)) return value;
    const repaired = { ...value, entity: repairEntity(value.entity) };
    return sameJson(value, repaired) ? value : repaired;
  };
  for (const [key, value] of Object.entries(stored)) {
    const change = repairedChange(value);
    if (isChange(change)) {
      checked.add(change);
      baseline[key] = change;
    } else {
      setAside(aside, {
        area: 'baseline',
        id: key,
        reason: 'A saved cloud record could not be read.',
        value,
      });
      lost = true;
    }
  }
  return { baseline, lost };
};

/** The repaired entity, or null after setting it aside. */
export const readRecoverableEntity = (
  area: string,
  entity: unknown,
  aside: SetAsideRecord[],
): SyncEntity | null => {
  const isEntity = (value: unknown): value is SyncEntity => syncEntitySchema.safeParse(value).success;
  const repaired = repairEntity(entity);
  if (isEntity(repaired)) return repaired;
  setAside(aside, {
    area,
    id: isRecord(entity) ? storedId(entity.value) : null,
    reason: 'A saved record could not be read.',
    value: entity,
  });
  return null;
};
