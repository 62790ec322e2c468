import { normalise, normaliseListed } from './normalise';
import { rummage } from './rummage';
import { matchSyllables } from './syllables';

export interface SearchField<K extends string = string> {
  key: K;
  text: string;
}

/** Which of the searched fields take part in the looser ways of matching. */
export interface SearchOptions<K extends string = string> {
  /** Fields that match when they hold the query's letters in order; all of them when absent. */
  fuzzy?: readonly K[];
  /** Fields whose Chinese text is found by its pinyin; none when absent. */
  pinyin?: readonly K[];
  /** Fields that hold a person's name, whose first character is read as a surname. */
  names?: readonly K[];
}

export type SearchTier = 'exact' | 'prefix' | 'contains' | 'pinyin' | 'fuzzy';

/** An item that matched, with the field that decided its place. */
export interface RankedEntry<T, K extends string = string> {
  item: T;
  key: K;
  text: string;
  tier: SearchTier;
}

interface Match {
  tier: SearchTier;
  at: number;
  score: number;
}

interface Candidate<T, K extends string> extends RankedEntry<T, K>, Match {
  keyPosition: number;
  length: number;
}

const groups: Record<SearchTier, number> = { exact: 0, prefix: 0, contains: 0, pinyin: 1, fuzzy: 2 };
const literalOrder: Record<SearchTier, number> = { exact: 0, prefix: 1, contains: 2, pinyin: 3, fuzzy: 3 };

const CHINESE = /[\u3400-\u9fff\uf900-\ufaff]/;

/** Negative when `a` ranks before `b`, 0 when nothing tells them apart. */
function compareCandidates<T, K extends string>(a: Candidate<T, K>, b: Candidate<T, K>): number {
  const coarse = groups[a.tier] - groups[b.tier] || a.keyPosition - b.keyPosition;
  if (coarse !== 0) return coarse;
  if (a.tier === 'fuzzy') return b.score - a.score;
  return (
    literalOrder[a.tier] - literalOrder[b.tier] || b.score - a.score || a.at - b.at || a.length - b.length
  );
}

/** Ranks the items that match a query in any of the fields `keys`, the most important key first. */
export function rankSearch<T, K extends string>(
  query: string,
  items: readonly T[],
  fieldsOf: (item: T) => readonly SearchField<K>[],
  keys: readonly K[],
  options: SearchOptions<K> = {},
): RankedEntry<T, K>[] {
  const typed = query.trim();
  if (typed === '') return [];
  const literal = normalise(typed);
  const isLetters = /^[a-z]+$/.test(literal);
  const fuzzyKeys = new Set(options.fuzzy ?? keys);
  const pinyinKeys = new Set(options.pinyin);
  const nameKeys = new Set(options.names);

  const matchField = (key: K, text: string, normalised: string): Match | null => {
    const at = literal === '' ? -1 : normalised.indexOf(literal);
    if (at > 0) return { tier: 'contains', at, score: 0 };
    if (at === 0) return { tier: normalised.length === literal.length ? 'exact' : 'prefix', at, score: 0 };
    if (isLetters && pinyinKeys.has(key) && CHINESE.test(text)) {
      const match = matchSyllables(literal, text, nameKeys.has(key));
      if (match) return { tier: 'pinyin', at: match.at, score: match.whole ? 1 : 0 };
    }
    const fuzzy = fuzzyKeys.has(key) ? rummage.single(typed, text) : null;
    return fuzzy && { tier: 'fuzzy', at: 0, score: fuzzy.score };
  };

  const ranked: Candidate<T, K>[] = [];
  for (const item of items) {
    let best: Candidate<T, K> | null = null;
    for (const { key, text } of fieldsOf(item)) {
      const keyPosition = keys.indexOf(key);
      if (keyPosition < 0 || text === '') continue;
      const normalised = normaliseListed(text);
      const match = matchField(key, text, normalised);
      if (!match) continue;
      const { tier, at, score } = match;
      const candidate = { item, key, text, tier, at, score, keyPosition, length: normalised.length };
      if (best === null || compareCandidates(candidate, best) < 0) best = candidate;
    }
    if (best) ranked.push(best);
  }
  return ranked.sort(compareCandidates).map(({ item, key, text, tier }) => ({ item, key, text, tier }));
}
