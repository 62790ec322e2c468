import type { PreparedQuery } from './preparedQuery';
import { beginnings, jumpTable, PRUNED, type PreparedText, scanBeginnings } from './preparedText';

/** Word starts in ascending order, as a part of a longer list. */
export interface StartSlice {
  list: ArrayLike<number>;
  from: number;
  to: number;
}

/** A match gives the text itself, with the score and the positions written into it. */
export type Match = PreparedText | null;

const MOST_BACKTRACKS = 200;

// Written over by every match, so that matching allocates nothing.
const inOrder: number[] = [];
const atStarts: number[] = [];
/** For each unit of the query a position from which on no word starts with it. */
const noneFrom: number[] = [];
const wholeText: StartSlice = { list: [], from: 0, to: 0 };

export function forgetSequences(): void {
  inOrder.length = 0;
  atStarts.length = 0;
  noneFrom.length = 0;
  wholeText.list = [];
}

/** The place in a slice of the first word start after `position`. */
function placeAfter({ list, from, to }: StartSlice, position: number): number {
  let low = from;
  let high = to;
  while (low < high) {
    const middle = (low + high) >>> 1;
    if ((list[middle] ?? 0) > position) high = middle;
    else low = middle + 1;
  }
  return low;
}

/** The next word start after `position`, or the text's length; without a slice the jump table tells. */
function startAfter(text: PreparedText, slice: StartSlice | null, position: number): number {
  const end = text.target.length;
  if (slice === null) return text._nextBeginningIndexes?.[position] ?? end;
  const place = placeAfter(slice, position);
  return place < slice.to ? (slice.list[place] ?? end) : end;
}

/** Whether a word starts at `position`; the text's end counts as one. */
const isStart = (text: PreparedText, slice: StartSlice | null, position: number): boolean =>
  position === 0 || startAfter(text, slice, position - 1) === position;

const firstStartFrom = (text: PreparedText, slice: StartSlice | null, position: number): number =>
  position === 0 ? 0 : startAfter(text, slice, position - 1);

/** Takes the first occurrence of each unit of the query after the one before it. */
function findInOrder({ lowerCodes }: PreparedQuery, { _targetLowerCodes }: PreparedText): boolean {
  let from = 0;
  for (let unit = 0; unit < lowerCodes.length; unit++) {
    const found = _targetLowerCodes.indexOf(lowerCodes[unit] ?? -1, from);
    if (found < 0) return false;
    inOrder[unit] = found;
    from = found + 1;
  }
  return lowerCodes.length > 0;
}

/** Whether even the best match in a text of this length would not score above `bound`. */
function isHopeless(queryLength: number, textLength: number, bound: number): boolean {
  if (queryLength < 2 || bound === Number.NEGATIVE_INFINITY) return false;
  const unmatched = (textLength - queryLength) / 2;
  const best = -unmatched - unmatched / (1 + queryLength ** 2) ** 2;
  return best + Math.min(4, -best / 2) <= bound;
}

/** Looks for units that each start a word or directly follow the one before. */
function findAtStarts(
  { lowerCodes }: PreparedQuery,
  text: PreparedText,
  slice: StartSlice | null,
  from: number,
): boolean {
  const codes = text._targetLowerCodes;
  const end = codes.length;
  for (let index = 0; index < lowerCodes.length; index++) noneFrom[index] = end;
  let unit = 0;
  let backtracks = 0;
  let position = firstStartFrom(text, slice, from);
  while (position < end || unit > 0) {
    const searchedFrom = position;
    while (position < end && codes[position] !== lowerCodes[unit]) {
      position = startAfter(text, slice, position);
      if (position >= (noneFrom[unit] ?? end)) position = end;
    }
    if (position < end) {
      atStarts[unit] = position++;
      if (++unit === lowerCodes.length) return true;
    } else {
      noneFrom[unit] = Math.min(noneFrom[unit] ?? end, searchedFrom);
      if (unit === 0 || ++backtracks > MOST_BACKTRACKS) return false;
      unit--;
      position = startAfter(text, slice, atStarts[unit] ?? 0);
    }
  }
  return false;
}

/** `findAtStarts` for two units: the second one's candidates only move forward, so one pass will do. */
function findPairAtStarts(
  { lowerCodes: [first, second] }: PreparedQuery,
  { _targetLowerCodes: codes }: PreparedText,
  slice: StartSlice | null,
  from: number,
): boolean {
  if (slice === null) return false;
  const { list, to } = slice;
  let later = slice.from;
  let failed = 0;
  for (let place = placeAfter(slice, from - 1); place < to && failed <= MOST_BACKTRACKS; place++) {
    const position = list[place] ?? 0;
    if (codes[position] !== first) continue;
    atStarts[0] = position;
    atStarts[1] = position + 1;
    if (codes[position + 1] === second) return true;
    later = Math.max(later, place + 1);
    while (later < to && ((list[later] ?? 0) <= position + 1 || codes[list[later] ?? 0] !== second)) later++;
    if (later < to) {
      atStarts[1] = list[later] ?? 0;
      return true;
    }
    failed++;
  }
  return false;
}

/** The first later occurrence of the whole query at which a word starts, or -1. */
function laterRunAtStart(query: string, text: PreparedText, slice: StartSlice | null, after: number): number {
  let found = text._targetLower.indexOf(query, after + 1);
  while (found >= 0 && !isStart(text, slice, found)) found = text._targetLower.indexOf(query, found + 1);
  return found;
}

interface Quality {
  /** Every unit starts a word or directly follows the one before. */
  strict: boolean;
  startCount: number;
  /** The whole query occurs in the text; where a word starts; and ends where a word ends. */
  hasRun?: boolean;
  runAtStart?: boolean;
  endsWord?: boolean;
}

/** The raw score of the positions written into the text: 0 for a perfect match, else below it. */
function grade(text: PreparedText, quality: Quality): number {
  const positions = text._indexes;
  const length = positions.len;
  const first = positions[0] ?? 0;
  let last = first;
  let gaps = 0;
  let score = 0;
  for (let index = 1; index < length; index++) {
    const position = positions[index] ?? 0;
    if (position - last !== 1) {
      gaps++;
      score -= position;
    }
    last = position;
  }
  score -= gaps * (12 + (last - first - (length - 1)));
  if (first > 0) score -= 0.2 * first * first;
  if (!quality.strict) score *= 1000;
  else if (quality.startCount > 24) score *= 10 * (quality.startCount - 24);
  const unmatched = (text.target.length - length) / 2;
  score -= unmatched;
  if (quality.hasRun) score /= 1 + length * length;
  if (quality.runAtStart) score /= 1 + length * length;
  score -= unmatched;
  return quality.endsWord ? score + Math.min(4, -score / 2) : score;
}

function writePositions(text: PreparedText, positions: readonly number[], length: number): void {
  for (let index = 0; index < length; index++) text._indexes[index] = positions[index] ?? 0;
  text._indexes.len = length;
}

function writeRun(text: PreparedText, start: number, length: number): void {
  for (let index = 0; index < length; index++) text._indexes[index] = start + index;
  text._indexes.len = length;
}

/** Writes a match of one character, given where it was found. */
export function matchUnitAt(text: PreparedText, position: number, strict: boolean): PreparedText {
  writeRun(text, position, 1);
  text._score = grade(text, { strict, startCount: text._beginningsLen });
  return text;
}

/** One character, preferably where a word starts. */
function matchUnit(code: number, text: PreparedText, slice: StartSlice | null): PreparedText {
  const codes = text._targetLowerCodes;
  const first = inOrder[0] ?? 0;
  if (slice === null && text._singleMatchCode === code) {
    return matchUnitAt(text, text._singleMatchIndex, text._singleMatchStrict);
  }
  let start = codes.length;
  if (slice === null && text._nextBeginningIndexes === null) {
    scanBeginnings(text, (position) => {
      if (position < start && codes[position] === code) start = position;
    });
    text._singleMatchCode = code;
    text._singleMatchStrict = start < codes.length;
    text._singleMatchIndex = text._singleMatchStrict ? start : first;
    return matchUnitAt(text, text._singleMatchIndex, text._singleMatchStrict);
  }
  start = firstStartFrom(text, slice, first);
  while (start < codes.length && codes[start] !== code) start = startAfter(text, slice, start);
  return start < codes.length ? matchUnitAt(text, start, true) : matchUnitAt(text, first, false);
}

/** Chooses among the ways in which a query found in order can lie in the text, and grades the choice. */
function matchFound(
  query: PreparedQuery,
  text: PreparedText,
  slice: StartSlice | null,
  startCount: number,
  findStrict: typeof findAtStarts,
): PreparedText {
  const length = query.lowerCodes.length;
  const first = inOrder[0] ?? 0;
  let run = length > 1 ? text._targetLower.indexOf(query._lower, first) : -1;
  let runAtStart = run >= 0 && isStart(text, slice, run);
  const strict = (runAtStart && run === first) || findStrict(query, text, slice, first);
  if (run >= 0 && !runAtStart) {
    const later = laterRunAtStart(query._lower, text, slice, run);
    if (later >= 0) {
      run = later;
      runAtStart = true;
    }
  }
  const hasRun = run >= 0;
  const usesRun = strict ? runAtStart : hasRun;
  if (usesRun) writeRun(text, run, length);
  else writePositions(text, strict ? atStarts : inOrder, length);
  const endsWord = usesRun && isStart(text, slice, run + length);
  text._score = grade(text, { strict, startCount, hasRun, runAtStart, endsWord });
  return text;
}

/** Matches a query as one sequence; a text that can't score above `bound` gives `PRUNED`. */
export function algorithm(
  query: PreparedQuery,
  text: PreparedText,
  slice: StartSlice | null = null,
  bound = Number.NEGATIVE_INFINITY,
): Match {
  const { lowerCodes } = query;
  if (!findInOrder(query, text)) return null;
  if (isHopeless(lowerCodes.length, text.target.length, bound)) return PRUNED;
  if (lowerCodes.length === 1) return matchUnit(lowerCodes[0] ?? 0, text, slice);
  if (slice === null) jumpTable(text);
  return matchFound(query, text, slice, text._beginningsLen, findAtStarts);
}

/** `algorithm` for a query of two characters, without a jump table. */
export function algorithm2(
  query: PreparedQuery,
  text: PreparedText,
  slice: StartSlice | null = null,
  bound = Number.NEGATIVE_INFINITY,
): Match {
  if (!findInOrder(query, text)) return null;
  if (isHopeless(2, text.target.length, bound)) return PRUNED;
  if (slice === null) {
    wholeText.list = beginnings(text);
    wholeText.to = wholeText.list.length;
  }
  return matchFound(query, text, slice ?? wholeText, text._beginningsLen, findPairAtStarts);
}

/** Matches one word of several; `startCount` tells the word starts of a changed jump table. */
export function matchWord(word: PreparedQuery, text: PreparedText, startCount?: number): Match {
  if (!findInOrder(word, text)) return null;
  jumpTable(text);
  return matchFound(word, text, null, startCount ?? text._beginningsLen, findAtStarts);
}
