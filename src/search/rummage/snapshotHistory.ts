import { type AnyResult, type Results, resultsOf } from './keptResults';
import { KeysResult } from './keysResult';
import { NO_TEXT } from './preparedText';
import { positionsOf, Result } from './result';
import type { SnapshotTargets } from './snapshotTargets';

const MOST_RESULTS = 256;
const LONGEST_QUERY = 32;

function copyMatch<T>(result: Result<T>): Result<T> {
  const positions = positionsOf(result._indexes.slice(0, result._indexes.len));
  const copy = new Result(result.target, result.obj, result._score, positions);
  copy._bestKeyScore = result._bestKeyScore;
  return copy;
}

/** A copy that later matches of the same texts leave alone. */
function copyResult(result: AnyResult): AnyResult {
  if (!(result instanceof KeysResult)) return copyMatch(result);
  const entries = Array.from(result, (entry) => (entry === NO_TEXT ? entry : copyMatch(entry)));
  return new KeysResult(entries, result.obj, result._score, result._partWinners);
}

const copyResults = (results: Results<AnyResult>): Results<AnyResult> =>
  resultsOf(results.map(copyResult), results.total);

/** The remembered results of a query that is typed again or that deleting letters has come back to. */
export function backtrack(
  snapshot: SnapshotTargets,
  query: string,
  limit: number,
): Results<AnyResult> | null {
  const history = snapshot._history;
  const newest = history.at(-1);
  if (!newest || history.length < 2) return null;
  if (newest.query === query) {
    return newest.limit === limit && newest.results ? copyResults(newest.results) : null;
  }
  if (!newest.query.startsWith(query)) return null;
  let place = history.length - 2;
  while (place >= 0 && (history[place]?.query.length ?? 0) > query.length) place--;
  const entry = history[place];
  if (entry?.query !== query || entry.limit !== limit) return null;
  history.length = place + 1;
  if (!entry.results) return null;
  snapshot._lastQuery = null;
  snapshot._candidateRows = null;
  return copyResults(entry.results);
}

/** Keeps the results of a query as long as the queries after it go on from it. */
export function remember(
  snapshot: SnapshotTargets,
  query: string,
  limit: number,
  results: Results<AnyResult>,
): void {
  if (results.length > MOST_RESULTS) {
    snapshot._history = [];
    return;
  }
  const newest = snapshot._history.at(-1);
  if (newest && !query.startsWith(newest.query)) snapshot._history = [];
  else if (newest?.query === query && newest.limit === limit) snapshot._history.pop();
  const copies = query.length <= LONGEST_QUERY ? copyResults(results) : null;
  snapshot._history.push({ query, limit, results: copies });
}
