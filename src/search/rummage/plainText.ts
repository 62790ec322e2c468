/** Longer texts and queries are prepared at each use, so that long notes don't fill the memory. */
export const LONGEST_CACHED = 999;

/** Numbers as their decimal text; anything else that is no text as the empty one. */
export function plainText(value: unknown): string {
  if (typeof value === 'string') return value;
  return typeof value === 'number' ? String(value) : '';
}
