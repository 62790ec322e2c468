import type { PreparedQuery } from './preparedQuery';
import type { SnapshotTargets } from './snapshotTargets';

function countBits(word: number): number {
  let bits = word - ((word >>> 1) & 0x55555555);
  bits = (bits & 0x33333333) + ((bits >>> 2) & 0x33333333);
  return Math.imul((bits + (bits >>> 4)) & 0x0f0f0f0f, 0x01010101) >>> 24;
}

/** The rows of one 32-bit word that hold all the given letter classes, of which there is at least one. */
function rowsHolding({ _rowBits, _rowWords }: SnapshotTargets, classes: number, word: number): number {
  let rows = -1;
  for (let rest = classes; rest !== 0; rest &= rest - 1) {
    const bit = 31 - Math.clz32(rest & -rest);
    rows &= _rowBits[bit * _rowWords + word] ?? 0;
  }
  return rows;
}

function hasAtLeast(snapshot: SnapshotTargets, classes: number, wanted: number): boolean {
  if (classes === 0) return snapshot._rowCount >= wanted;
  let count = 0;
  for (let word = 0; word < snapshot._rowWords && count < wanted; word++) {
    count += countBits(rowsHolding(snapshot, classes, word));
  }
  return count >= wanted;
}

function listRows(snapshot: SnapshotTargets, classes: number): void {
  let length = 0;
  for (let word = 0; word < snapshot._rowWords; word++) {
    for (let rows = rowsHolding(snapshot, classes, word); rows !== 0; rows &= rows - 1) {
      snapshot._rows[length++] = word * 32 + 31 - Math.clz32(rows & -rows);
    }
  }
  snapshot._candidateRows = snapshot._rows;
  snapshot._candidateLength = length;
}

/** Chooses the rows worth searching: those of the shorter query before, or those with the right letters. */
export function beginSearch(snapshot: SnapshotTargets, { _lower, bitflags }: PreparedQuery): void {
  const last = snapshot._lastQuery;
  snapshot._matchedRowsLen = 0;
  if (last !== null && _lower.startsWith(last) && hasAtLeast(snapshot, bitflags, snapshot._lastRowsLen)) {
    snapshot._candidateRows = snapshot._rows;
    snapshot._candidateLength = snapshot._lastRowsLen;
  } else if (bitflags === 0) {
    snapshot._candidateRows = null;
    snapshot._candidateLength = snapshot._rowCount;
  } else {
    listRows(snapshot, bitflags);
  }
}

/** Calls `matches` for each candidate row and keeps the rows that matched for the query that goes on from this. */
export function searchRows(snapshot: SnapshotTargets, matches: (row: number) => boolean): void {
  const { _candidateRows: candidates, _candidateLength: length } = snapshot;
  for (let index = 0; index < length; index++) {
    const row = candidates ? (candidates[index] ?? 0) : index;
    if (matches(row)) snapshot._rows[snapshot._matchedRowsLen++] = row;
  }
}

export function endSearch(snapshot: SnapshotTargets, query: string): void {
  snapshot._lastRowsLen = snapshot._matchedRowsLen;
  // A query that goes on from a blank one, or from words joined by a tab, can match other rows than before.
  snapshot._lastQuery = query === '' || /[^\S ]/.test(query) ? null : query;
  snapshot._candidateRows = null;
  snapshot._candidateLength = 0;
}

export function forgetSearch(snapshot: SnapshotTargets): void {
  snapshot._lastQuery = null;
  snapshot._lastRowsLen = 0;
  snapshot._matchedRowsLen = 0;
  snapshot._candidateRows = null;
  snapshot._candidateLength = 0;
}
