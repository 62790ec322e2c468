import type { TextTarget } from './go';
import type { KeysResult } from './keysResult';
import type { Key, KeyOptions } from './makeGetter';
import type { Result } from './result';
import { SnapshotTargets } from './snapshotTargets';

/** Prepares a list in idle time for many searches by `go`. */
export function snapshot<T>(list: readonly T[], options: { key: Key<T> }): SnapshotTargets<Result<T>>;
export function snapshot<T>(
  list: readonly T[],
  options: { keys: readonly Key<T>[] },
): SnapshotTargets<KeysResult<T>>;
export function snapshot(list: readonly TextTarget[]): SnapshotTargets<Result<null>>;
export function snapshot(list: readonly unknown[], { key, keys }: KeyOptions<unknown> = {}): SnapshotTargets {
  if (keys) return new SnapshotTargets(list, keys, 2);
  return key === undefined ? new SnapshotTargets(list, [], 0) : new SnapshotTargets(list, [key], 1);
}
