/** Stands where something was cut out, so that what was apart does not grow together. */
export const GAP = '\u2009';

export const cut = (text: string, { index, length }: { index: number; length: number }): string =>
  text.slice(0, index) + GAP + text.slice(index + length);
