import { highlight, type Mark } from './highlight';
import { normalisedScore } from './scores';

/** Matched positions; only the first `len` entries count, so that the list can be written over. */
export type Positions = number[] & { len: number };

export const positionsOf = (list: readonly number[] = []): Positions =>
  Object.assign([...list], { len: list.length });

/** What a search ranks by. */
export interface Scored {
  _score: number;
}

/** One match of a query in a text. */
export class Result<T = unknown> implements Scored {
  /** The best raw score among the fields of the object that this text was read from. */
  _bestKeyScore?: number;

  constructor(
    readonly target: string,
    /** What the text was read from, if anything. */
    readonly obj: T,
    public _score: number,
    /** Shared with the prepared text: the next match of the same text writes over it. */
    public _indexes: Positions,
  ) {}

  /** The matched positions in ascending order. */
  get indexes(): number[] {
    return this._indexes.slice(0, this._indexes.len).sort((a, b) => a - b);
  }

  set indexes(positions: readonly number[]) {
    this._indexes = positionsOf(positions);
  }

  get score(): number {
    return normalisedScore(this._score);
  }

  highlight(open?: string, close?: string, threshold?: number): string;
  highlight<P>(open: Mark<P>, close?: string, threshold?: number): (string | P)[];
  highlight<P>(open?: string | Mark<P>, close?: string, threshold?: number): string | (string | P)[] {
    return typeof open === 'function'
      ? highlight(this, open, close, threshold)
      : highlight(this, open, close, threshold);
  }
}
