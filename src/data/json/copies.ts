import { isRecord } from './isRecord';
import { sameJson } from './sameJson';

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;

/** A deep copy of JSON data, some six times as fast as writing and reading its text. */
export function copyJson<T>(value: T): T;
export function copyJson(value: unknown): unknown {
  if (Array.isArray(value)) return value.map((entry) => (entry === undefined ? null : copyJson(entry)));
  if (!isRecord(value)) return value;
  const copy = { ...value };
  for (const name in copy) {
    const field = copy[name];
    if (isObject(field)) copy[name] = copyJson(field);
    else if (field === undefined) delete copy[name];
  }
  return copy;
}

/** A record that others share: it may be read, and copied, but not altered. */
export type Shared<T> = { readonly [Field in keyof T]: Readonly<T[Field]> };

/** A copy that its owner may alter. Each field is copied when it is first read: most readers need only a few. */
export function lazyCopy<T extends object>(source: Shared<T>): T;
export function lazyCopy(source: Record<string, unknown>): object {
  const copy = { ...source };
  for (const name in source) {
    const field = source[name];
    if (!isObject(field)) continue;
    const settle = (value: unknown): void => {
      Object.defineProperty(copy, name, { value, writable: true, enumerable: true, configurable: true });
    };
    Object.defineProperty(copy, name, {
      get: () => {
        const own = copyJson(field);
        settle(own);
        return own;
      },
      set: settle,
      enumerable: true,
      configurable: true,
    });
  }
  return copy;
}

const isUnread = (copy: object, name: string): boolean =>
  Object.getOwnPropertyDescriptor(copy, name)?.get !== undefined;

const idFields = ['id', 'batchId', 'executionId', 'entityId'];

const recordId = (value: unknown, position: number): unknown => {
  const name = isRecord(value) ? idFields.find((field) => value[field]) : undefined;
  return isRecord(value) && name ? value[name] : position;
};

const shareRecord = (before: unknown, after: unknown): unknown => {
  if (before !== undefined && sameJson(before, after)) return before;
  const own = copyJson(after);
  // The copy has lost the fields without a value, and may now be the same.
  return before !== undefined && sameJson(before, own) ? before : own;
};

/** `after` with every record that did not change taken from `before`, and with copies of the others. */
export function shareUnchanged<T>(before: unknown, after: T): T;
export function shareUnchanged(before: unknown, after: unknown): unknown {
  if (before === after) return before;
  if (Array.isArray(before) && Array.isArray(after)) {
    const records = new Map(before.map((record, position) => [recordId(record, position), record]));
    const shared = after.map((next, position) => shareRecord(records.get(recordId(next, position)), next));
    return shared.length === before.length && shared.every((record, position) => record === before[position])
      ? before
      : shared;
  }
  if (!isRecord(before) || !isRecord(after)) return shareRecord(before, after);
  const fields = Object.entries(after).filter(([, next]) => next !== undefined);
  const shared = Object.fromEntries(fields.map(([name, next]) => [name, shareRecord(before[name], next)]));
  return sameJson(before, shared) ? before : shared;
}

/**
 * What a lazy copy of `source` has become, in a form that its owner can no longer alter. What did not change is shared
 * with `source`, so the two can be compared field by field.
 */
export function settledCopy<T extends object>(source: Shared<T>, copy: T): T;
export function settledCopy(source: Record<string, unknown>, copy: Record<string, unknown>): object {
  const settled = { ...source };
  for (const name in copy) {
    if (!isUnread(copy, name)) settled[name] = shareUnchanged(source[name], copy[name]);
  }
  return settled;
}

/** Whether two records have the very same fields. */
export const sharesAllFields = (one: object, other: object): boolean => {
  const fields = new Map(Object.entries(other));
  const own = Object.entries(one);
  return own.length === fields.size && own.every(([name, value]) => fields.get(name) === value);
};
