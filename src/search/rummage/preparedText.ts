import { fold } from './fold';
import { codeUnits, letterClasses } from './letterClasses';
import { LONGEST_CACHED, plainText } from './plainText';
import { positionsOf, Result } from './result';

/** A text made ready for matching; a match writes its score and positions into it. */
export class PreparedText extends Result<null> {
  readonly _targetLower: string;
  readonly _targetLowerCodes: readonly number[];
  readonly _bitflags: number;
  /** For every position the next word start after it, or the text's length. */
  _nextBeginningIndexes: number[] | null = null;
  /** All word starts in ascending order. */
  _beginnings: readonly number[] | null = null;
  _beginningsLen = 0;
  /** The last single character looked up, where it was found, and whether a word starts there. */
  _singleMatchCode = -1;
  _singleMatchIndex = -1;
  _singleMatchStrict = false;

  constructor(target: string) {
    super(target, null, Number.NEGATIVE_INFINITY, positionsOf());
    this._targetLower = fold(target).toLowerCase();
    this._targetLowerCodes = codeUnits(this._targetLower);
    this._bitflags = letterClasses(this._targetLowerCodes);
  }
}

/** Stands for a text that is missing or that does not match. */
export const NO_TEXT = new PreparedText('');
/** Stands for a match that can't score well enough to be kept. */
export const PRUNED = new PreparedText('');

const texts = new Map<string, PreparedText>();

export const isPrepared = (value: unknown): value is PreparedText => value instanceof PreparedText;

export const prepTarget = (text: unknown): PreparedText =>
  new PreparedText(isPrepared(text) ? text.target : plainText(text));

export function getPrepared(value: unknown): PreparedText {
  if (isPrepared(value)) return value;
  const text = plainText(value);
  if (text.length > LONGEST_CACHED) return prepTarget(text);
  let prepared = texts.get(text);
  if (!prepared) {
    prepared = prepTarget(text);
    texts.set(text, prepared);
  }
  return prepared;
}

export const forgetTexts = (): void => texts.clear();

/** Reports the word starts of a text in ascending order and stores their number. */
export function scanBeginnings(text: PreparedText, report: (position: number) => void): void {
  const folded = fold(text.target);
  let count = 0;
  let afterWord = false;
  let afterUpper = false;
  for (let index = 0; index < folded.length; index++) {
    const code = folded.charCodeAt(index);
    const isUpper = code >= 65 && code <= 90;
    const isWord = isUpper || (code >= 97 && code <= 122) || (code >= 48 && code <= 57);
    if (!isWord || !afterWord || (isUpper && !afterUpper)) {
      count++;
      report(index);
    }
    afterWord = isWord;
    afterUpper = isUpper;
  }
  text._beginningsLen = count;
}

export function jumpTable(text: PreparedText): number[] {
  if (text._nextBeginningIndexes) return text._nextBeginningIndexes;
  const next: number[] = [];
  const fillUpTo = (start: number): void => {
    while (next.length < start) next.push(start);
  };
  scanBeginnings(text, fillUpTo);
  fillUpTo(text.target.length);
  text._nextBeginningIndexes = next;
  return next;
}

export function beginnings(text: PreparedText): readonly number[] {
  if (text._beginnings) return text._beginnings;
  const starts: number[] = [];
  scanBeginnings(text, (start) => starts.push(start));
  text._beginnings = starts;
  return starts;
}
