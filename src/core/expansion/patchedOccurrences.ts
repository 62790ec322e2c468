import type { OccurrenceExceptions, OccurrenceKey, OccurrencePatch, ScheduleItem } from '../types';

export type PatchedOccurrence = readonly [key: OccurrenceKey, patch: OccurrencePatch];

const known = new WeakMap<OccurrenceExceptions, readonly PatchedOccurrence[]>();
const none: readonly PatchedOccurrence[] = [];

/**
 * The item's occurrences with changed values. They are kept with the exceptions: years of reminders marked
 * done leave thousands of those, and only these few matter to the expansion.
 */
export function patchedOccurrences({ exceptions }: ScheduleItem): readonly PatchedOccurrence[] {
  if (!exceptions) return none;
  const kept = known.get(exceptions);
  if (kept) return kept;
  const patched: PatchedOccurrence[] = [];
  for (const [key, { cancelled, patch }] of Object.entries(exceptions)) {
    if (patch && !cancelled) patched.push([key, patch]);
  }
  known.set(exceptions, patched);
  return patched;
}
