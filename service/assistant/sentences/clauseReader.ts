import type { Reading } from '../runs/reader';
import type { Task } from '../tasks';
import type { DateRange } from './monthDays';
import { findNames, hasPronoun } from './names';
import { readTimes, type TimeText } from './timeText';

/** What the clauses before have told: later ones leave it out. */
export interface Context {
  reading: Reading;
  person?: string;
  /** Whom the message before was about. */
  personBefore?: string;
  dates?: DateRange;
  tasks: readonly Task[];
  /** Whether the user has announced something to take note of. */
  isNoting?: boolean;
}

/** What a clause asks for; nothing when its reader doesn't know it. */
export type ClauseReader = (clause: string, context: Context) => readonly Task[] | undefined;

/** Whom a clause is about: who is named in it, or spoken of as "她". */
export function personIn(clause: string, { reading, person, personBefore }: Context): string | undefined {
  const [named] = findNames(clause, reading.people);
  return named ?? (hasPronoun(clause) ? (person ?? personBefore ?? reading.about) : undefined);
}

/** The times of a clause; a time alone is one of the day that was spoken of before. */
export const timesIn = (clause: string, { reading, dates }: Context): TimeText =>
  readTimes(clause, reading, 'future', dates);
