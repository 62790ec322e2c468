import type { Result, Scored } from './result';
import { normalisedScore } from './scores';

/** One object's matches: a result for each key, `NO_TEXT` where there is none. */
export class KeysResult<T = unknown> extends Array<Result<null>> implements Scored {
  /** `map` and the like give plain lists. */
  static get [Symbol.species](): ArrayConstructor {
    return Array;
  }

  constructor(
    entries: readonly Result<null>[],
    readonly obj: T,
    public _score: number,
    /** Whether the query had several words, each of which may have matched in another key. */
    readonly _partWinners: boolean,
  ) {
    super();
    for (const entry of entries) this.push(entry);
  }

  get score(): number {
    return normalisedScore(this._score);
  }
}
