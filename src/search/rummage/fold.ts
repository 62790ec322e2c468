/** Characters written in many ways, each with the one that stands for them all. */
const variants: readonly (readonly [characters: string, replacement: string])[] = [
  ['\\\u2044\u2215', '/'],
  ['"`\u2018\u2019\u201a\u201b\u201c\u201d\u201e\u201f\u00ab\u00bb\u2039\u203a', "'"],
  ['\u2010\u2013\u2014\u2212', '-'],
  ['\u2026', '.'],
  ['ø', 'o'],
  ['Ø', 'O'],
  ['ł', 'l'],
  ['Ł', 'L'],
  ['đð', 'd'],
  ['ĐÐ', 'D'],
  ['ı', 'i'],
  ['ħ', 'h'],
  ['Ħ', 'H'],
  ['ŧ', 't'],
  ['Ŧ', 'T'],
];

const replacements = new Map<number, number>();
for (const [characters, replacement] of variants) {
  for (const character of characters) replacements.set(character.charCodeAt(0), replacement.charCodeAt(0));
}

/** What each code unit folds to, filled as they come up; 0 where it has not been asked for. */
const folded = new Uint16Array(0x10000);

let foldsAscii = false;
const FOLDABLE = /[\u0080-\uffff"\\`]/;

function foldUnit(code: number): number {
  const replacement = replacements.get(code);
  if (replacement !== undefined) return replacement;
  if (code < 128) return code;
  const base = String.fromCharCode(code)
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '');
  return base.length === 1 ? base.charCodeAt(0) : code;
}

/** Drops a code unit's accent and its typographic variety; always gives one code unit. */
export function remapCharacter(code: number): number {
  const known = folded[code];
  if (known) return known;
  const result = foldUnit(code);
  folded[code] = result;
  return result;
}

/** Folds a whole text; every position stays what it was. */
export function fold(text: string): string {
  if (!foldsAscii && !FOLDABLE.test(text)) return text;
  let result = '';
  let copied = 0;
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index);
    const replacement = remapCharacter(code);
    if (replacement === code) continue;
    result += text.slice(copied, index) + String.fromCharCode(replacement);
    copied = index + 1;
  }
  return copied === 0 ? text : result + text.slice(copied);
}

/** Adds replacements of one character by another. */
export function addReplacements(table: Readonly<Record<string, string>>): void {
  for (const [character, replacement] of Object.entries(table)) {
    // Anything but one code unit for one would shift the positions that matches report.
    if (character.length !== 1 || replacement.length !== 1) continue;
    const code = character.charCodeAt(0);
    replacements.set(code, replacement.charCodeAt(0));
    folded[code] = 0;
    if (code < 128) foldsAscii = true;
  }
}
