const STEEPNESS = 0.04307;

/** Turns a raw score (at most 0, unless a caller's own) into one between 0 and 1. */
export function normalisedScore(raw: number): number {
  if (raw === Number.NEGATIVE_INFINITY) return 0;
  return raw > 1 ? raw : Math.E ** (-2 * ((1 - raw) ** STEEPNESS - 1));
}

/** The raw score behind a normalised one. */
export function rawScore(score: number): number {
  if (score === 0) return Number.NEGATIVE_INFINITY;
  return score > 1 ? score : 1 - (1 - Math.log(score) / 2) ** (1 / STEEPNESS);
}

/** Matches below it are too loose to be marked or returned unasked. */
export const DEFAULT_THRESHOLD = 0.5;
export const LOWEST_MARKED_SCORE = rawScore(DEFAULT_THRESHOLD);
