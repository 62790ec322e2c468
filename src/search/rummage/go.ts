/*
 * Searches a list of texts or objects and returns the best matches with a total. `go` hands a
 * snapshot on at once, lists the first targets when the query is empty, and otherwise scores each
 * target by one text or by several. Both scoring loops prepare the query once, then ask
 * `KeptResults` whether a score is worth keeping before they build a result, and let it sort what
 * remains at the end.
 */
import {
  type AnyResult,
  getLimit,
  KeptResults,
  type Results,
  resultsOf,
  type Selection,
} from './keptResults';
import { KeysResult } from './keysResult';
import { hasClasses } from './letterClasses';
import { type Getter, type Key, type KeyOptions, makeGetter } from './makeGetter';
import { captureKeysResult, matchKeys } from './matchKeys';
import { getQuery } from './preparedQuery';
import { getPrepared, isPrepared, NO_TEXT, type PreparedText } from './preparedText';
import { positionsOf, Result } from './result';
import { matchText } from './single';
import { goSnapshot } from './snapshotSearch';
import { SnapshotTargets } from './snapshotTargets';

export type TextTarget = string | PreparedText | null | undefined;

/**
 * Any falsy value, 0 included, becomes the shared `NO_TEXT`, so each key keeps its place in the
 * entries.
 */
const prepareValue = (value: unknown): PreparedText => (value ? getPrepared(value) : NO_TEXT);

/** A text as it is before any match. */
function unmatched(text: PreparedText): PreparedText {
  // `NO_TEXT` stands in for many fields at once and must not be written to.
  if (text === NO_TEXT) return text;
  // The prepared text itself serves as the result and may still hold the score and positions of an
  // earlier search.
  text._score = Number.NEGATIVE_INFINITY;
  text._indexes = positionsOf();
  return text;
}

/**
 * An empty string is not missing: an empty query lists it, though a search passes over it.
 */
const isMissing = (value: unknown): boolean => value === null || value === undefined;

/**
 * A new result is needed here because `obj` differs between objects that share the same text.
 */
const emptyResult = (target: string, obj: unknown): Result =>
  new Result(target, obj, Number.NEGATIVE_INFINITY, positionsOf());

/** How a target is listed when nothing is searched; null for one that holds no text. */
function lister({ key, keys }: KeyOptions<unknown>): (target: unknown) => AnyResult | null {
  if (key !== undefined) {
    const read = makeGetter(key);
    return (target) => {
      const value = read(target);
      return isMissing(value) ? null : emptyResult(getPrepared(value).target, target);
    };
  }
  if (!keys) return (target) => (isMissing(target) ? null : unmatched(getPrepared(target)));
  const getters = keys.map(makeGetter);
  return (target) => {
    const entries = getters.map((read) => unmatched(prepareValue(read(target))));
    return new KeysResult(entries, target, Number.NEGATIVE_INFINITY, false);
  };
}

/** What an empty query lists: the first targets, unsearched. */
function all(
  targets: readonly unknown[],
  options: KeyOptions<unknown> & { limit?: number },
): Results<AnyResult> {
  const limit = getLimit(options);
  const list = lister(options);
  const results: AnyResult[] = [];
  for (const target of targets) {
    // Tested before the target is read, so getters do not run for targets beyond the limit.
    if (results.length >= limit) break;
    const result = list(target);
    if (result) results.push(result);
  }
  return resultsOf(results, targets.length);
}

function goValues(
  query: string,
  targets: readonly unknown[],
  getter: Getter<unknown> | null,
  selection: Selection<Result>,
): Results<Result> {
  const prepared = getQuery(query);
  const kept = new KeptResults(selection);
  for (const target of targets) {
    const value = getter ? getter(target) : target;
    const match = value ? matchText(prepared, getPrepared(value)) : null;
    // `admits` also counts matches that the limit pushes out, so it must be called once for each
    // match and before `add`.
    if (!match || !kept.admits(match._score)) continue;
    kept.add(new Result(match.target, getter ? target : null, match._score, match._indexes));
  }
  return kept.finishResults();
}

function goKeys(
  query: string,
  targets: readonly unknown[],
  getters: readonly Getter<unknown>[],
  selection: Selection<KeysResult>,
): Results<KeysResult> {
  const prepared = getQuery(query);
  const kept = new KeptResults(selection);
  for (const target of targets) {
    const texts = getters.map((read) => prepareValue(read(target)));
    // The union is what counts, as the words of a query may lie in different keys: «team» in the
    // title and «room» in the note together hold the letters of «team room».
    const classes = texts.reduce((union, text) => union | text._bitflags, 0);
    if (!hasClasses(classes, prepared.bitflags)) continue;
    const score = matchKeys(prepared, texts, 0, texts.length, matchText);
    // Minus infinity means no match and needs its own test, since `admits` lets every score pass
    // when there is a `scoreFn`. `captureKeysResult` is given no texts and relies on what
    // `matchKeys` has just left behind, so no other match may come between them.
    if (score > Number.NEGATIVE_INFINITY && kept.admits(score)) kept.add(captureKeysResult(target, score));
  }
  return kept.finishResults();
}

/** Finds the best matches of a query among texts, or among objects by one key or by several. */
export function go<R extends AnyResult>(
  query: string,
  targets: SnapshotTargets<R>,
  options?: Selection<R>,
): Results<R>;
/**
 * The options decide the type: `key` gives one result for each object, `keys` a list of results
 * for each, and plain texts a result whose `obj` is null.
 */
export function go<T>(
  query: string,
  targets: readonly T[],
  options: Selection<Result<T>> & { key: Key<T> },
): Results<Result<T>>;
export function go<T>(
  query: string,
  targets: readonly T[],
  options: Selection<KeysResult<T>> & { keys: readonly Key<T>[] },
): Results<KeysResult<T>>;
export function go(
  query: string,
  targets: readonly TextTarget[],
  options?: Selection<Result<null>>,
): Results<Result<null>>;
export function go(
  query: string,
  targets: readonly unknown[] | SnapshotTargets<AnyResult>,
  options: Selection<AnyResult> & KeyOptions<unknown> = {},
): Results<AnyResult> {
  if (targets instanceof SnapshotTargets) return goSnapshot(query, targets, options);
  const { key, keys } = options;
  const [first] = targets;
  // Only the first target is examined, and prepared texts are let through although they are
  // objects. This comes before the empty query is handled, so that case throws too.
  if (key === undefined && !keys && typeof first === 'object' && first !== null && !isPrepared(first)) {
    throw new Error('rummage: key or keys is required when searching object targets');
  }
  if (!query) return all(targets, options);
  // When both are given, `key` wins over `keys`, as it does in `lister`.
  if (key === undefined && keys) return goKeys(query, targets, keys.map(makeGetter), options);
  return goValues(query, targets, key === undefined ? null : makeGetter(key), options);
}
