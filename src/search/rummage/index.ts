import { addReplacements } from './fold';
import { go } from './go';
import { highlight } from './highlight';
import { forgetKeys } from './matchKeys';
import { forgetSequences } from './matchSequence';
import { forgetWords } from './matchWords';
import { forgetQueries } from './preparedQuery';
import { forgetTexts, type PreparedText, prepTarget } from './preparedText';
import { normalisedScore } from './scores';
import { single } from './single';
import { snapshot } from './snapshot';

export type { AnyResult, Results, Selection } from './keptResults';
export type { KeysResult } from './keysResult';
export type { Key } from './makeGetter';
export type { PreparedText } from './preparedText';
export type { Result } from './result';
export type { SnapshotTargets } from './snapshotTargets';

/** The score of a result between 0 and 1. */
const score = (result: { _score: number; score?: number }): number =>
  result.score ?? normalisedScore(result._score);

/** Makes a text ready for many matches without keeping it. */
const prepare = (text: string | number | null | undefined): PreparedText => prepTarget(text);

/** Frees all that has been prepared. */
function cleanup(): void {
  forgetTexts();
  forgetQueries();
  forgetSequences();
  forgetWords();
  forgetKeys();
}

/** Lets characters match as others do: each key a character, each value what stands for it. */
function remap(table: Readonly<Record<string, string>>): void {
  addReplacements(table);
  cleanup();
}

/** Fuzzy matching: finds a query's characters in a text in order and grades how well they lie. */
export const rummage = { single, go, highlight, score, remap, prepare, snapshot, cleanup };
