import * as z from 'zod';
import { stableStringify } from '@/core';
import { isRecord, isText } from '../json/isRecord';
import { type EntityKey, entityKey, type SetAsideRecord } from './localState';

const isSetAsideRecord = (value: unknown): value is SetAsideRecord =>
  isRecord(value) && isText(value.area) && (value.id === null || isText(value.id)) && isText(value.reason);

/** The records that were set aside before. */
export const readUnreadable = (stored: unknown): SetAsideRecord[] => {
  if (stored === undefined) return [];
  if (Array.isArray(stored) && stored.every(isSetAsideRecord)) return stored;
  return [{ area: 'event', id: null, reason: 'Set-aside records could not be read.', value: stored }];
};

/**
 * Sets an unreadable part aside. One that is listed already is not listed again: the cloud may bring it back at every
 * sync.
 */
export const setAside = (aside: SetAsideRecord[], record: SetAsideRecord): void => {
  const isListed = aside.some(
    ({ area, id, value }) =>
      area === record.area && id === record.id && stableStringify(value) === stableStringify(record.value),
  );
  if (!isListed) aside.push(record);
};

/** The id by which a stored record is told from others of its list. */
export const storedId = (value: unknown): string | null => {
  if (!isRecord(value)) return null;
  if (isText(value.id)) return value.id;
  return isText(value.executionId) ? value.executionId : null;
};

/** Why a record could not be read, as its set-aside record tells it. */
export const failureReason = (error: unknown): string =>
  error instanceof Error && !(error instanceof z.ZodError)
    ? error.message.slice(0, 200)
    : 'Invalid saved record.';

const entityAreas = ['event', 'category', 'day'];

/** The keys of the events, categories and days that are set aside. */
export const asideEntityKeys = (aside: readonly SetAsideRecord[]): Set<EntityKey> =>
  new Set(
    aside.flatMap(({ area, id }) => (id !== null && entityAreas.includes(area) ? [entityKey(area, id)] : [])),
  );

/** The set-aside outbox batches that may be the user's; without a user, all of them. */
export const heldBatches = (aside: readonly SetAsideRecord[], userId?: string): SetAsideRecord[] =>
  aside.filter(({ area, value }) => {
    if (area !== 'outbox') return false;
    if (userId === undefined || !isRecord(value)) return true;
    return value.ownerId === userId || (value.ownerId !== null && !isText(value.ownerId));
  });

/** The entities that those batches touched. */
export const heldOutboxKeys = (aside: readonly SetAsideRecord[], userId?: string): Set<EntityKey> =>
  new Set(heldBatches(aside, userId).flatMap(({ keys }) => keys ?? []));

const PHOTO_SEARCH_DEPTH = 6;

/** The photos that set-aside values still refer to: their files must not be deleted. */
export const asidePhotoReferences = (
  aside: readonly SetAsideRecord[],
): { uris: Set<string>; mediaIds: Set<string> } => {
  const uris = new Set<string>();
  const mediaIds = new Set<string>();
  const search = (value: unknown, depth: number): void => {
    if (depth > PHOTO_SEARCH_DEPTH || typeof value !== 'object' || value === null) return;
    if (isRecord(value)) {
      if (isText(value.photoUri)) uris.add(value.photoUri);
      if (isText(value.mediaId)) mediaIds.add(value.mediaId);
    }
    for (const part of Object.values(value)) search(part, depth + 1);
  };
  for (const { value } of aside) search(value, 0);
  return { uris, mediaIds };
};
