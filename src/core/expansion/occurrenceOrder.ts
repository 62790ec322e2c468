import { compareText } from '../compareText';
import type { Occurrence } from '../types';

/** The order of every list of occurrences: by start on the day, then item, then occurrence key. */
export const compareOccurrences = (a: Occurrence, b: Occurrence): number =>
  a.displayStartMinute - b.displayStartMinute ||
  compareText(a.id, b.id) ||
  compareText(a.occurrenceKey, b.occurrenceKey);
