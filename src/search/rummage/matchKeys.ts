import { KeysResult } from './keysResult';
import { hasClasses } from './letterClasses';
import type { Match } from './matchSequence';
import { addToUnion, matchEachWord, matchesBetterWhole, startUnion, writeUnion } from './matchWords';
import type { PreparedQuery } from './preparedQuery';
import { NO_TEXT, type PreparedText } from './preparedText';
import { positionsOf, Result } from './result';
import { LOWEST_MARKED_SCORE } from './scores';

const NONE = Number.NEGATIVE_INFINITY;

/** What one word of the query has found in the object at hand. */
interface WordState {
  /** In the current key. */
  score: number;
  positions: number[];
  /** Over all keys so far. */
  accumulated: number;
  /** In the key that holds the word best. */
  bestScore: number;
  bestKey: number;
  bestPositions: readonly number[];
}

let words: WordState[] = [];
/** The current object's texts that matched, one for each key. */
let matched: PreparedText[] = [];

export function forgetKeys(): void {
  words = [];
  matched = [];
}

/** Adds a key's score to those of the keys before it: two good ones are better than one. */
function accumulate(sum: number, score: number): number {
  const both = score > -1000 && sum > NONE ? (sum + score) / 4 : NONE;
  return Math.max(sum, both, score);
}

function recordWord({ _score, _indexes }: PreparedText, index: number): void {
  const word = words[index];
  if (!word) return;
  word.score = _score / words.length;
  word.positions = _indexes.slice(0, _indexes.len);
}

/** Gives every word its part of a match of the whole query. */
function shareWhole(query: PreparedQuery, text: PreparedText): void {
  const positions = text._indexes.slice(0, text._indexes.len);
  let from = 0;
  for (const [index, word] of words.entries()) {
    const part = query.parts[index]?._lower ?? '';
    const place = query._lower.indexOf(part, from);
    from = place + part.length;
    word.score = text._score / words.length;
    word.positions = positions.slice(place, from);
  }
  if (text._score < LOWEST_MARKED_SCORE) text._indexes.len = 0;
}

const isBlank = (code: number | undefined): boolean =>
  code === 32 || (code !== undefined && code >= 9 && code <= 13);

/** Where the next word of the query follows a matched one, marks both and the space between as one run. */
function joinNeighbours(query: PreparedQuery, text: PreparedText): void {
  for (const [index, word] of words.entries()) {
    const next = words[index + 1];
    const nextText = query.parts[index + 1]?._lower;
    const last = word.positions.at(-1);
    if (!next || nextText === undefined || last === undefined || next.positions.length === 0) continue;
    let start = last + 1;
    while (isBlank(text._targetLowerCodes[start])) start++;
    if (!text._targetLower.startsWith(nextText, start)) continue;
    for (let position = last + 1; position < start; position++) word.positions.push(position);
    next.positions = Array.from({ length: nextText.length }, (_, offset) => start + offset);
  }
}

/** Matches the words that a text holds; the others may be in the object's other texts. */
function matchWordsApart(query: PreparedQuery, text: PreparedText): Match {
  for (const word of words) {
    word.score = NONE;
    word.positions = [];
  }
  const total = matchEachWord(query, text, true, recordWord);
  if (total === null) return null;
  if (matchesBetterWhole(query, text, total)) {
    shareWhole(query, text);
    return text;
  }
  joinNeighbours(query, text);
  startUnion();
  for (const { score, positions } of words) {
    if (score * words.length >= LOWEST_MARKED_SCORE) addToUnion(positions, positions.length);
  }
  writeUnion(text, total);
  return text;
}

function noteBestKeys(key: number): void {
  for (const word of words) {
    word.accumulated = accumulate(word.accumulated, word.score);
    if (word.score <= word.bestScore) continue;
    word.bestScore = word.score;
    word.bestKey = key;
    word.bestPositions = word.positions;
  }
}

/**
 * Matches a query against an object's texts, `count` of them from the place `from`, and keeps the matches
 * for `captureKeysResult`. Gives the object's raw score, minus infinity when it does not match.
 * `matchOne` matches a query of one word.
 */
export function matchKeys(
  query: PreparedQuery,
  texts: readonly PreparedText[],
  from: number,
  count: number,
  matchOne: (query: PreparedQuery, text: PreparedText, slot: number) => Match,
): number {
  matched = [];
  words = query.parts.map(() => ({
    score: NONE,
    positions: [],
    accumulated: NONE,
    bestScore: NONE,
    bestKey: -1,
    bestPositions: [],
  }));
  let score = NONE;
  for (let key = 0; key < count; key++) {
    const text = texts[from + key] ?? NO_TEXT;
    const wanted = query.hasSpace ? query.parts : [query];
    const canMatch = text !== NO_TEXT && wanted.some((part) => hasClasses(text._bitflags, part.bitflags));
    let match: Match = null;
    if (canMatch) match = query.hasSpace ? matchWordsApart(query, text) : matchOne(query, text, from + key);
    matched.push(match ?? NO_TEXT);
    if (!match) continue;
    if (query.hasSpace) noteBestKeys(key);
    else score = accumulate(score, match._score);
  }
  return query.hasSpace ? words.reduce((sum, word) => sum + word.accumulated, 0) : score;
}

/** Makes the last object's matches into its result. */
export function captureKeysResult<T>(obj: T, score: number): KeysResult<T> {
  const hasWords = words.length > 0;
  const entries = matched.map((text) => {
    if (text === NO_TEXT) return text;
    // Objects may share a text, yet each marks the words that it holds best there.
    const positions = hasWords ? positionsOf(text._indexes.slice(0, text._indexes.len)) : text._indexes;
    return new Result(text.target, null, text._score, positions);
  });
  for (const { bestKey, bestPositions } of words) {
    const entry = entries[bestKey];
    if (entry) entry.indexes = [...new Set([...entry.indexes, ...bestPositions])];
  }
  return new KeysResult(entries, obj, score, hasWords);
}
