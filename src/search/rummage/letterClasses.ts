/**
 * Sums up the kinds of code units in a text as bits of one 32-bit number, so that a text lacking
 * something the query needs can be ruled out before any matching.
 */
const DIGIT = 1 << 26;
export const SPACE = 1 << 27;
const OTHER_ASCII = 1 << 30;
const BEYOND_ASCII = 1 << 31;

function letterClass(code: number): number {
  if (code >= 97 && code <= 122) return 1 << (code - 97);
  if (code > 127) return BEYOND_ASCII;
  if (code === 32) return SPACE;
  return code >= 48 && code <= 57 ? DIGIT : OTHER_ASCII;
}

/** The kinds of code units in a folded lower-case text, one bit each. */
export function letterClasses(codes: readonly number[]): number {
  let classes = 0;
  for (const code of codes) classes |= letterClass(code);
  return classes;
}

/**
 * True does not yet mean a match: «ab» has both classes of «ba», but not their order.
 */
export const hasClasses = (classes: number, wanted: number): boolean => (classes & wanted) === wanted;

export function codeUnits(text: string): number[] {
  const codes: number[] = [];
  for (let index = 0; index < text.length; index++) codes.push(text.charCodeAt(index));
  return codes;
}
