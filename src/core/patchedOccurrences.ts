import type { OccurrenceExceptions, OccurrenceKey, OccurrencePatch, ScheduleItem } from './types';

export type PatchedOccurrence = readonly [key: OccurrenceKey, patch: OccurrencePatch];

const none: readonly PatchedOccurrence[] = [];
const known = new WeakMap<OccurrenceExceptions, readonly PatchedOccurrence[]>();

/**
 * The item's occurrences with changed values. They are kept with the exceptions: years of reminders marked done
 * leave thousands of those, and only these few matter to the expansion.
 */
export function patchedOccurrences({ exceptions }: ScheduleItem): readonly PatchedOccurrence[] {
  if (!exceptions) return none;
  let patched = known.get(exceptions);
  if (!patched) {
    patched = Object.entries(exceptions).flatMap(([key, { cancelled, patch }]) =>
      patch && !cancelled ? [[key, patch] as const] : [],
    );
    known.set(exceptions, patched);
  }
  return patched;
}
