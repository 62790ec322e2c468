/*
 * Folds, trims and lowercases a query, then derives its code units, letter classes and words once
 * for use against many texts. Results are kept under the raw query, a long one in a single slot
 * that the next different long query takes over. Kept entries hold folded text, so they go stale
 * when `fold` maps differently, until `forgetQueries` runs.
 */
import { fold } from './fold';
import { codeUnits, letterClasses, SPACE } from './letterClasses';
import { LONGEST_CACHED, plainText } from './plainText';

export interface PreparedQuery {
  _lower: string;
  lowerCodes: readonly number[];
  bitflags: number;
  hasSpace: boolean;
  /** The distinct words of a query that holds a space. */
  parts: readonly PreparedQuery[];
}

const MOST_QUERIES = 512;
const queries = new Map<string, PreparedQuery>();
/** A query too long to keep among the others is still matched against a whole list of texts. */
let latestLong: { query: string; prepared: PreparedQuery } | null = null;

/**
 * A part holds no space, so the recursion stops after one level. «a b a» gives the parts a and b.
 */
function fromLower(lower: string): PreparedQuery {
  const lowerCodes = codeUnits(lower);
  const hasSpace = lower.includes(' ');
  // The flags leave out SPACE because the words may also match in a text without one.
  return {
    _lower: lower,
    lowerCodes,
    bitflags: letterClasses(lowerCodes) & ~SPACE,
    hasSpace,
    parts: hasSpace ? [...new Set(lower.split(/\s+/))].map(fromLower) : [],
  };
}

export const prepQuery = (query: unknown): PreparedQuery =>
  fromLower(fold(plainText(query)).trim().toLowerCase());

export function getQuery(query: string): PreparedQuery {
  if (query.length > LONGEST_CACHED) {
    if (latestLong?.query !== query) latestLong = { query, prepared: prepQuery(query) };
    return latestLong.prepared;
  }
  const known = queries.get(query);
  if (known) return known;
  if (queries.size >= MOST_QUERIES) queries.clear();
  const prepared = prepQuery(query);
  queries.set(query, prepared);
  return prepared;
}

export function forgetQueries(): void {
  queries.clear();
  latestLong = null;
}
