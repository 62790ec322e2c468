/** What the figure can act out, in the order of their indexes. */
export const MIPO_ACTIVITIES = ['reading_sources', 'thinking', 'searching', 'dates', 'drafting'] as const;

export const READING = 0;
export const THINKING = 1;
export const SEARCHING = 2;
export const DATES = 3;
export const DRAFTING = 4;

export type ActivityIndex =
  typeof READING | typeof THINKING | typeof SEARCHING | typeof DATES | typeof DRAFTING;

const indexes: readonly ActivityIndex[] = [READING, THINKING, SEARCHING, DATES, DRAFTING];

/** The index of an activity's name; whatever else the assistant is busy with looks like thinking. */
export const toMipoActivity = (name?: string): ActivityIndex =>
  indexes.find((index) => MIPO_ACTIVITIES[index] === name) ?? THINKING;
