/** More texts than the lists that are searched side by side hold; beyond it the memory starts anew. */
const MOST_TEXTS = 20_000;

const normalised = new Map<string, string>();

/** The form in which texts are compared literally: «Ａb-c D» becomes «abcd». */
export function normalise(text: string): string {
  return text
    .normalize('NFKC')
    .toLowerCase()
    .replace(/[\s-]+/g, '');
}

/** `normalise` for the texts of a list, which come back at every keystroke. */
export function normaliseListed(text: string): string {
  const known = normalised.get(text);
  if (known !== undefined) return known;
  const result = normalise(text);
  if (normalised.size >= MOST_TEXTS) normalised.clear();
  // An unchanged text is kept once, not as a second copy of itself.
  normalised.set(text, result === text ? text : result);
  return result;
}
