/*
 * Brings stored items into the shape that the checks after it expect, with `itemType` and
 * `categoryId` in place of `kind`. The item itself is converted first, then its changed
 * occurrences, each laid over the stored original. Nothing is refused here: malformed values pass
 * on as they are.
 */
import { isRecord, isText } from '../json/isRecord';

/** One field held the item's type and category until the two were stored apart. */
const olderKinds = ['class', 'personal', 'meeting', 'exam', 'reminder'];

type Item = Record<string, unknown>;

/**
 * A valid `itemType` wins over `kind`. Kind 'meeting' alone gives an event of category 'meeting';
 * a reminder of either form gets category null.
 */
const typeAndCategory = (item: Item): { itemType: string; categoryId: unknown } => {
  const { itemType: stored, categoryId, kind } = item;
  const olderKind = isText(kind) && olderKinds.includes(kind) ? kind : null;
  const olderType = olderKind === 'reminder' ? 'reminder' : 'event';
  const itemType = stored === 'event' || stored === 'reminder' ? stored : olderType;
  if (itemType === 'reminder') return { itemType, categoryId: null };
  return { itemType, categoryId: categoryId === null || isText(categoryId) ? categoryId : olderKind };
};

const currentException = (item: Item, exception: unknown): unknown => {
  if (!isRecord(exception) || !isRecord(exception.patch)) return exception;
  const patched: Item = { ...item, ...exception.patch };
  const current: Item = { ...patched, ...typeAndCategory(patched) };
  // Only what the patch named goes back into it, so that the occurrence still takes its other
  // fields from the series.
  const patch = Object.keys(exception.patch).flatMap((name) =>
    (name === 'kind' ? ['itemType', 'categoryId'] : [name]).map((field) => [field, current[field]]),
  );
  return { ...exception, patch: Object.fromEntries(patch) };
};

/** A stored item in the fields of today; anything but a record stays as it is. */
export const currentItem = (stored: unknown): unknown => {
  if (!isRecord(stored)) return stored;
  const { kind: _, ...item } = stored;
  const current = { ...item, ...typeAndCategory(stored) };
  if (!isRecord(item.exceptions)) return current;
  const exceptions = Object.entries(item.exceptions).map(([key, exception]) => [
    key,
    currentException(stored, exception),
  ]);
  return { ...current, exceptions: Object.fromEntries(exceptions) };
};
