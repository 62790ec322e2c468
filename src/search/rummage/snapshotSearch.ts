import { beginSearch, endSearch, forgetSearch, searchRows } from './candidateRows';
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
import type { KeyOptions } from './makeGetter';
import { captureKeysResult, matchKeys } from './matchKeys';
import { algorithm, algorithm2, type Match, matchUnitAt, type StartSlice } from './matchSequence';
import { matchWords } from './matchWords';
import { getQuery, type PreparedQuery } from './preparedQuery';
import { NO_TEXT, PRUNED, type PreparedText } from './preparedText';
import { positionsOf, Result } from './result';
import { backtrack, remember } from './snapshotHistory';
import { LONGEST_INDEXED, type SnapshotTargets } from './snapshotTargets';

const NONE = Number.NEGATIVE_INFINITY;

const objectOf = (snapshot: SnapshotTargets, row: number): unknown =>
  snapshot._mode === 0 ? null : snapshot._objects[row];

/** What an empty query lists: the first rows, unsearched. */
function allSnapshot(snapshot: SnapshotTargets, limit: number): Results<AnyResult> {
  const { _mode, _keysLength, _rowCount, _targets } = snapshot;
  const results: AnyResult[] = [];
  for (let row = 0; row < Math.min(limit, _rowCount); row++) {
    const texts = _targets.slice(row * _keysLength, (row + 1) * _keysLength);
    const object = objectOf(snapshot, row);
    if (_mode === 2) {
      const entries = texts.map((text) =>
        text === NO_TEXT ? text : new Result(text.target, null, NONE, positionsOf()),
      );
      results.push(new KeysResult(entries, object, NONE, false));
    } else {
      for (const { target } of texts) results.push(new Result(target, object, NONE, positionsOf()));
    }
  }
  return resultsOf(results, _rowCount);
}

/** Matches a query against the text of a slot, by the snapshot's tables where they help. */
function slotMatcher(snapshot: SnapshotTargets) {
  const { _first, _offsets } = snapshot;
  const slice: StartSlice = { list: snapshot._beginnings, from: 0, to: 0 };

  return (query: PreparedQuery, text: PreparedText, slot: number, bound = NONE): Match => {
    if (query.hasSpace) return matchWords(query, text);
    const { length, 0: code = 0 } = query.lowerCodes;
    const isIndexed = length <= 3 && text.target.length <= LONGEST_INDEXED;
    if (isIndexed && length === 1 && code >= 97 && code <= 122) {
      const start = (_first[slot * 26 + code - 97] ?? 0) - 1;
      if (start >= 0) return matchUnitAt(text, start, true);
      const position = text._targetLowerCodes.indexOf(code);
      return position < 0 ? null : matchUnitAt(text, position, false);
    }
    slice.from = _offsets[slot] ?? 0;
    slice.to = _offsets[slot + 1] ?? 0;
    const match = length === 2 ? algorithm2 : algorithm;
    return match(query, text, isIndexed ? slice : null, bound);
  };
}

function goSnapshotValues(
  snapshot: SnapshotTargets,
  query: PreparedQuery,
  selection: Selection<Result>,
): Results<Result> {
  const kept = new KeptResults(selection);
  const matchSlot = slotMatcher(snapshot);
  searchRows(snapshot, (row) => {
    const text = snapshot._targets[row] ?? NO_TEXT;
    if (text === NO_TEXT || !hasClasses(text._bitflags, query.bitflags)) return false;
    const match = matchSlot(query, text, row, kept.bound);
    if (match === PRUNED) kept.countPruned();
    else if (match && kept.admits(match._score)) {
      kept.add(new Result(match.target, objectOf(snapshot, row), match._score, match._indexes));
    }
    return match !== null;
  });
  return kept.finishResults();
}

function goSnapshotKeys(
  snapshot: SnapshotTargets,
  query: PreparedQuery,
  selection: Selection<KeysResult>,
): Results<KeysResult> {
  const { _bitflags, _keysLength, _targets } = snapshot;
  const kept = new KeptResults(selection);
  const matchSlot = slotMatcher(snapshot);
  searchRows(snapshot, (row) => {
    if (!hasClasses(_bitflags[row] ?? 0, query.bitflags)) return false;
    const score = matchKeys(query, _targets, row * _keysLength, _keysLength, matchSlot);
    if (score === NONE) return false;
    if (kept.admits(score)) kept.add(captureKeysResult(objectOf(snapshot, row), score));
    return true;
  });
  return kept.finishResults();
}

/** Searches a prepared list; while a query grows, only the rows that matched before. */
export function goSnapshot(
  query: string,
  snapshot: SnapshotTargets,
  options: Selection<AnyResult> & KeyOptions<unknown>,
): Results<AnyResult> {
  if (options.key !== undefined || options.keys) {
    throw new Error('rummage: key/keys must be provided to snapshot(), not go()');
  }
  snapshot._finish();
  const limit = getLimit(options);
  if (!query) return allSnapshot(snapshot, limit);
  const prepared = getQuery(query);
  const { _lower } = prepared;
  const isPlain = !options.scoreFn && options.threshold === undefined && Number.isFinite(limit);
  const remembered = isPlain ? backtrack(snapshot, _lower, limit) : null;
  if (remembered) return remembered;
  try {
    beginSearch(snapshot, prepared);
    const search = snapshot._mode === 2 ? goSnapshotKeys : goSnapshotValues;
    const results = search(snapshot, prepared, options);
    endSearch(snapshot, _lower);
    if (isPlain) remember(snapshot, _lower, limit, results);
    else snapshot._history = [];
    return results;
  } catch (error) {
    forgetSearch(snapshot);
    throw error;
  }
}
