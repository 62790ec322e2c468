import { type Deadline, whenIdle } from '@/state';
import type { AnyResult, Results } from './keptResults';
import { type Getter, type Key, makeGetter } from './makeGetter';
import { NO_TEXT, type PreparedText, prepTarget, scanBeginnings } from './preparedText';

/** Positions in longer texts don't fit the 16-bit tables. */
export const LONGEST_INDEXED = 65_534;

const SLICE_MS = 4;

/** A recent query with copies of what it gave, so that deleting letters needs no search. */
export interface HistoryEntry {
  query: string;
  limit: number;
  results: Results<AnyResult> | null;
}

/** Tells when a run of preparation must give the thread back. */
function timeLimit(deadline?: Deadline): () => boolean {
  if (deadline && !deadline.didTimeout) return () => deadline.timeRemaining() <= 1;
  const end = performance.now() + SLICE_MS;
  return () => performance.now() >= end;
}

/** A list prepared once, in idle time, for being searched again and again while a query is typed. */
export class SnapshotTargets<R extends AnyResult = AnyResult> {
  /** Never set: lets the type of a snapshot tell what its searches give. */
  readonly _result?: R;

  /** 0 plain texts, 1 objects by one key, 2 objects by several keys. */
  readonly _mode: 0 | 1 | 2;
  _keys: readonly Key<unknown>[] | null;
  _input: readonly unknown[] | null;
  _index = 0;
  _done = false;
  _error: unknown = null;
  /** Cancels the scheduled run of preparation. */
  _scheduled: (() => void) | null = null;

  /** One text for each slot (row × key), row by row. */
  _targets: PreparedText[] = [];
  /** For each slot and letter 1 + the first word start that holds the letter, or 0. */
  _first = new Uint16Array(0);
  /** Slot s has the word starts from `_offsets[s]` up to `_offsets[s + 1]` in `_beginnings`. */
  _offsets = new Uint32Array(0);
  _buildingBeginnings: number[] | null = [];
  _beginnings = new Uint16Array(0);

  readonly _rowCount: number;
  /** How many 32-bit words a set of rows takes. */
  readonly _rowWords: number;
  /** For each of the 32 letter classes the set of rows that hold it. */
  _rowBits = new Uint32Array(0);
  /** The candidate rows of a search, overwritten by those that matched. */
  _rows = new Uint32Array(0);
  _lastRowsLen = 0;
  _matchedRowsLen = 0;
  _lastQuery: string | null = null;
  /** Null when every row is a candidate. */
  _candidateRows: Uint32Array | null = null;
  _candidateLength = 0;
  _history: HistoryEntry[] = [];

  readonly _objects: readonly unknown[];
  _getters: readonly Getter<unknown>[] | null;
  readonly _keysLength: number;
  /** For each row the letter classes of all its keys. */
  _bitflags = new Int32Array(0);

  constructor(list: readonly unknown[], keys: readonly Key<unknown>[], mode: 0 | 1 | 2) {
    this._mode = mode;
    this._keys = [...keys];
    this._input = [...list];
    this._objects = mode === 0 ? [] : this._input;
    this._getters = mode === 0 ? [(text) => text] : keys.map(makeGetter);
    this._keysLength = this._getters.length;
    this._rowCount = list.length;
    this._rowWords = Math.floor((list.length + 31) / 32);
    if (list.length === 0) this._complete();
    else this._schedule();
  }

  _schedule(): void {
    this._scheduled ??= whenIdle((deadline) => this._run(deadline));
  }

  /** Prepares rows for a few milliseconds, at least one of them. */
  _run(deadline?: Deadline): void {
    this._scheduled = null;
    if (this._done) return;
    const isOver = timeLimit(deadline);
    try {
      do this._prepareOne();
      while (this._index < this._rowCount && !isOver());
    } catch (error) {
      // Nobody waits for this run; the next search throws the error.
      this._fail(error);
      return;
    }
    if (this._index === this._rowCount) this._complete();
    else this._schedule();
  }

  /** Prepares whatever is left at once, as every search needs it. */
  _finish(): void {
    if (this._error !== null) throw this._error;
    if (this._done) return;
    this._scheduled?.();
    this._scheduled = null;
    try {
      while (this._index < this._rowCount) this._prepareOne();
    } catch (error) {
      this._fail(error);
      throw error;
    }
    this._complete();
  }

  private _initialize(): void {
    const slots = this._rowCount * this._keysLength;
    this._first = new Uint16Array(slots * 26);
    this._offsets = new Uint32Array(slots + 1);
    this._rowBits = new Uint32Array(32 * this._rowWords);
    this._rows = new Uint32Array(this._rowCount);
    this._bitflags = new Int32Array(this._rowCount);
  }

  private _prepareOne(): void {
    if (this._index === 0) this._initialize();
    const row = this._index;
    let classes = 0;
    for (const [key, read] of (this._getters ?? []).entries()) {
      const value = read(this._input?.[row]);
      // A text of its own for each slot: matches of other rows must not write over it.
      const text = value ? prepTarget(value) : NO_TEXT;
      classes |= text._bitflags;
      this._indexText(row * this._keysLength + key, text);
    }
    this._indexRow(row, classes);
    this._index++;
  }

  private _indexText(slot: number, text: PreparedText): void {
    this._targets[slot] = text;
    const starts = this._buildingBeginnings ?? [];
    if (text !== NO_TEXT && text.target.length <= LONGEST_INDEXED) {
      scanBeginnings(text, (position) => {
        starts.push(position);
        const letter = (text._targetLowerCodes[position] ?? 0) - 97;
        if (letter < 0 || letter >= 26) return;
        const place = slot * 26 + letter;
        if (this._first[place] === 0) this._first[place] = position + 1;
      });
    }
    this._offsets[slot + 1] = starts.length;
  }

  private _indexRow(row: number, classes: number): void {
    this._bitflags[row] = classes;
    for (let bit = 0; bit < 32; bit++) {
      if ((classes & (1 << bit)) === 0) continue;
      const place = bit * this._rowWords + (row >>> 5);
      this._rowBits[place] = (this._rowBits[place] ?? 0) | (1 << (row & 31));
    }
  }

  private _complete(): void {
    this._beginnings = Uint16Array.from(this._buildingBeginnings ?? []);
    this._stop();
  }

  private _fail(error: unknown): void {
    this._error = error;
    this._stop();
  }

  private _stop(): void {
    this._done = true;
    this._keys = null;
    this._getters = null;
    this._input = null;
    this._buildingBeginnings = null;
  }
}
