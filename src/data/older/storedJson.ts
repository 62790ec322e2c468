import type { SqliteValue } from '@/platform/sqlite';

/** The value of a stored JSON text. A text that is none stays a text, which no record takes for its own. */
export const storedJson = (text: SqliteValue | undefined): unknown => {
  try {
    return JSON.parse(String(text));
  } catch {
    return text;
  }
};

/** A stored list. Anything else counts as the one element of a list, so that it can be set aside. */
export const storedList = (value: unknown): unknown[] => (Array.isArray(value) ? value : [value]);
