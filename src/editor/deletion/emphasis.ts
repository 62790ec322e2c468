/** Stands in a sentence for the part that is emphasised: a title never passes through the translator. */
export const EMPHASISED = '\uE000';

/** What a sentence says before and after its emphasised part. */
export function aroundEmphasis(sentence: string): [before: string, after: string] {
  const [before = '', ...rest] = sentence.split(EMPHASISED);
  return [before, rest.join('')];
}
