import { KeysResult } from './keysResult';
import { NO_TEXT } from './preparedText';
import type { Result } from './result';
import { ResultHeap } from './resultHeap';
import { DEFAULT_THRESHOLD, rawScore } from './scores';

/** The best matches, best first; `total` also counts those beyond the limit. */
export type Results<R> = R[] & { total: number };

export type AnyResult = Result | KeysResult;

export interface Selection<R> {
  /** The lowest score kept, 0.5 when absent; 0 keeps every match. */
  threshold?: number;
  /** The most results returned, 10 when absent; 0 returns all. */
  limit?: number;
  /** Gives a match a score of the caller's own; 0 or nothing drops it. */
  scoreFn?(result: R): number | null | undefined;
}

export const resultsOf = <R>(list: R[], total: number): Results<R> => Object.assign(list, { total });

const noResults: Results<never> = resultsOf([], 0);

export const getLimit = ({ limit = 10 }: { limit?: number }): number => limit || Number.POSITIVE_INFINITY;

/** Collects the best matches of one search. */
export class KeptResults<R extends AnyResult> {
  private readonly heap = new ResultHeap<R>();
  private readonly limit: number;
  private readonly lowest: number;
  private pushedOut = 0;

  constructor(private readonly selection: Selection<R>) {
    this.limit = getLimit(selection);
    this.lowest = rawScore(selection.threshold ?? DEFAULT_THRESHOLD);
  }

  /** What a match must score above to matter; it may be counted without being graded. */
  get bound(): number {
    const canPrune =
      !this.selection.scoreFn && this.selection.threshold === 0 && this.heap.size >= this.limit;
    return canPrune ? this.worst : Number.NEGATIVE_INFINITY;
  }

  private get worst(): number {
    return this.heap.peek()?._score ?? Number.NEGATIVE_INFINITY;
  }

  countPruned(): void {
    this.pushedOut++;
  }

  /** Counts a match and tells whether it is worth making into a result for `add`. */
  admits(score: number): boolean {
    return this.selection.scoreFn !== undefined || this.passes(score);
  }

  add(result: R): void {
    const { scoreFn } = this.selection;
    if (scoreFn) {
      const score = scoreFn(result);
      if (!score) return;
      result._score = rawScore(score);
      if (!this.passes(result._score)) return;
    }
    if (this.heap.size < this.limit) this.heap.add(result);
    else this.heap.replaceTop(result);
  }

  private passes(score: number): boolean {
    if (score < this.lowest) return false;
    if (this.heap.size < this.limit) return true;
    this.pushedOut++;
    return score > this.worst;
  }

  finishResults(): Results<R> {
    const kept = this.heap.size;
    if (kept === 0) return noResults;
    const results: R[] = [];
    for (let item = this.heap.poll(); item; item = this.heap.poll()) {
      if (item instanceof KeysResult) markBestKey(item);
      results.push(item);
    }
    return resultsOf(results.reverse(), kept + this.pushedOut);
  }
}

/** Lets `highlight` leave out the fields that match much worse than their object's best one. */
function markBestKey(result: KeysResult): void {
  if (result._partWinners) return;
  const matched = result.filter((entry) => entry !== NO_TEXT);
  const best = Math.max(...matched.map((entry) => entry._score));
  for (const entry of matched) entry._bestKeyScore = best;
}
