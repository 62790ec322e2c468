import { hasClasses, SPACE } from './letterClasses';
import { algorithm, type Match, matchWord } from './matchSequence';
import type { PreparedQuery } from './preparedQuery';
import { jumpTable, type PreparedText } from './preparedText';

// Written over by every match, so that matching allocates nothing.
const changedPositions: number[] = [];
const changedEntries: number[] = [];
const union: number[] = [];
/** Holds the generation in which a position was last added to the union; so it never needs clearing. */
const marks: number[] = [];
let generation = 0;

export function forgetWords(): void {
  for (const buffer of [changedPositions, changedEntries, union, marks]) buffer.length = 0;
  generation = 0;
}

/** Makes `position` a word start until the change is undone. */
function addStart(table: number[], position: number): void {
  const next = table[position - 1];
  if (next === undefined || next === position) return;
  for (let index = position - 1; index >= 0 && table[index] === next; index--) {
    changedPositions.push(index);
    changedEntries.push(next);
    table[index] = position;
  }
}

function undoAddedStarts(table: number[]): void {
  for (let index = changedPositions.length - 1; index >= 0; index--) {
    table[changedPositions[index] ?? 0] = changedEntries[index] ?? 0;
  }
  changedPositions.length = 0;
  changedEntries.length = 0;
}

function countStarts(table: readonly number[]): number {
  let count = 1;
  for (let start = table[0] ?? 0; start < table.length; start = table[start] ?? table.length) count++;
  return count;
}

/**
 * Matches each word of a query by itself and reports it while the match stands in the text.
 * A word may begin right where the one before it ended; a word found before the one before it costs.
 * Gives the raw score of all together; null when no word, or without `mayMiss` when not every word, is found.
 */
export function matchEachWord(
  { parts }: PreparedQuery,
  text: PreparedText,
  mayMiss: boolean,
  report: (text: PreparedText, word: number) => void,
): number | null {
  const table = jumpTable(text);
  let total = 0;
  let found = 0;
  let previousFirst = 0;
  for (const [index, word] of parts.entries()) {
    const startCount = changedPositions.length > 0 ? countStarts(table) : undefined;
    if (!matchWord(word, text, startCount)) {
      if (mayMiss) continue;
      undoAddedStarts(table);
      return null;
    }
    found++;
    const { len } = text._indexes;
    const first = text._indexes[0] ?? 0;
    const end = (text._indexes[len - 1] ?? 0) + 1;
    if (index < parts.length - 1 && end - first === len) addStart(table, end);
    total += text._score / parts.length;
    if (first < previousFirst) total -= 2 * (previousFirst - first);
    previousFirst = first;
    report(text, index);
  }
  undoAddedStarts(table);
  return found > 0 ? total : null;
}

/** Whether the whole query, spaces included, scores above its words; then that match stands in the text. */
export const matchesBetterWhole = (query: PreparedQuery, text: PreparedText, total: number): boolean =>
  hasClasses(text._bitflags, SPACE) && algorithm(query, text) !== null && text._score > total;

export function startUnion(): void {
  generation++;
  union.length = 0;
}

export function addToUnion(positions: readonly number[], length: number): void {
  for (let index = 0; index < length; index++) {
    const position = positions[index] ?? 0;
    if (marks[position] === generation) continue;
    marks[position] = generation;
    union.push(position);
  }
}

/** Makes the union of the words' positions the match that stands in the text. */
export function writeUnion(text: PreparedText, score: number): void {
  text._score = score;
  for (let index = 0; index < union.length; index++) text._indexes[index] = union[index] ?? 0;
  text._indexes.len = union.length;
}

const addMatch = ({ _indexes }: PreparedText): void => addToUnion(_indexes, _indexes.len);

/** Matches a query of several words, all of which the text must hold, in any order. */
export function matchWords(query: PreparedQuery, text: PreparedText): Match {
  startUnion();
  const total = matchEachWord(query, text, false, addMatch);
  if (total === null) return null;
  if (!matchesBetterWhole(query, text, total)) writeUnion(text, total);
  return text;
}
