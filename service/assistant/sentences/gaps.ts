/** Stands where something was cut out, so that what was apart does not grow together. */
export const GAP = '\u2009';

interface Cut {
  index: number;
  length: number;
  /** What stays of it. */
  kept?: string;
}

export const cut = (text: string, { index, length, kept = '' }: Cut): string =>
  text.slice(0, index) + GAP + kept + text.slice(index + length);
