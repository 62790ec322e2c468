import { rankSearch, type SearchOptions } from './rankSearch';

/**
 * The items that match a query in any of the fields `keys`, best match first; all of them for a blank query.
 * Unless `options` say otherwise, Latin letters find the first field by its pinyin.
 */
export function searchItems<T extends object, K extends keyof T & string>(
  query: string,
  items: readonly T[],
  keys: readonly K[],
  options: SearchOptions<K> = { pinyin: keys.slice(0, 1) },
): T[] {
  if (query.trim() === '') return [...items];
  const fieldsOf = (item: T) => keys.map((key) => ({ key, text: String(item[key] ?? '') }));
  return rankSearch(query, items, fieldsOf, keys, options).map(({ item }) => item);
}
