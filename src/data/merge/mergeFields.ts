import { stableStringify } from '@/core';

/** What two devices made of one thing: what both knew, what the later one sends, and what the cloud holds by now. */
export interface Versions<T> {
  start: T;
  sent: T;
  cloud: T;
}

type Fields = Readonly<Record<string, unknown>>;

export const isSame = (one: unknown, other: unknown): boolean =>
  one === other || stableStringify(one ?? null) === stableStringify(other ?? null);

/** Whether the later device left a part of it as it was. */
export const isUntouched = <T>({ start, sent }: Versions<T>, part: (version: T) => unknown): boolean =>
  isSame(part(start), part(sent));

/** One part of it: as the later device made it, or else as the cloud holds it. */
export const merged = <T, R>(versions: Versions<T>, part: (version: T) => R): R =>
  part(isUntouched(versions, part) ? versions.cloud : versions.sent);

/** What was changed since the start, over what the cloud holds. */
export function mergeFields(start: Fields, sent: Fields, cloud: Fields): Record<string, unknown> {
  const names = new Set([...Object.keys(cloud), ...Object.keys(sent)]);
  const fields = [...names].map((name) => {
    const value = merged<Fields, unknown>({ start, sent, cloud }, (version) => version[name]);
    return [name, value] as const;
  });
  return Object.fromEntries(fields.filter(([, value]) => value !== undefined));
}
