import { hasClasses } from './letterClasses';
import { algorithm, algorithm2, type Match } from './matchSequence';
import { matchWords } from './matchWords';
import { getQuery, type PreparedQuery } from './preparedQuery';
import { getPrepared, type PreparedText } from './preparedText';
import { Result } from './result';

export function matchText(query: PreparedQuery, text: PreparedText): Match {
  if (!hasClasses(text._bitflags, query.bitflags)) return null;
  if (query.hasSpace) return matchWords(query, text);
  return query.lowerCodes.length === 2 ? algorithm2(query, text) : algorithm(query, text);
}

/** Matches one query against one text; null when its characters don't occur in it in order. */
export function single(
  query: string | null | undefined,
  text: string | PreparedText | null | undefined,
): Result<null> | null {
  if (!query || !text) return null;
  const match = matchText(getQuery(query), getPrepared(text));
  return match && new Result(match.target, null, match._score, match._indexes);
}
