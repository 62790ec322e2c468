import { type ScheduleItem, stableStringify } from '@/core';

/** An item before and after a change; null where there was none. */
export interface LandingChange {
  before: ScheduleItem | null;
  after: ScheduleItem | null;
}

export type LandingChanges = ReadonlyMap<string, LandingChange>;

export const isSame = (first: unknown, second: unknown): boolean =>
  first === second || stableStringify(first) === stableStringify(second);

const byId = (schedule: readonly ScheduleItem[]): Map<string, ScheduleItem> =>
  new Map(schedule.map((item) => [item.id, item]));

/** The items in which two schedules differ. */
export function landingChanges(
  before: readonly ScheduleItem[],
  after: readonly ScheduleItem[],
): LandingChanges {
  const [old, fresh] = [byId(before), byId(after)];
  const changes = new Map<string, LandingChange>();
  for (const id of new Set([...old.keys(), ...fresh.keys()])) {
    const change = { before: old.get(id) ?? null, after: fresh.get(id) ?? null };
    if (!isSame(change.before, change.after)) changes.set(id, change);
  }
  return changes;
}

/** Later changes laid over those that still wait: each item keeps its first known state before. */
export function mergeLandingChanges(held: LandingChanges | null, fresh: LandingChanges): LandingChanges {
  const merged = new Map(held);
  for (const [id, { before, after }] of fresh) {
    const earlier = merged.get(id);
    const change = { before: earlier ? earlier.before : before, after };
    if (isSame(change.before, change.after)) merged.delete(id);
    else merged.set(id, change);
  }
  return merged;
}

export interface ScheduleBefore {
  events: ScheduleItem[];
  /** Whether the schedule still holds exactly what the changes made. */
  current: boolean;
}

/** The schedule as it was before the changes. */
export function landingBefore(schedule: readonly ScheduleItem[], changes: LandingChanges): ScheduleBefore {
  const now = byId(schedule);
  return {
    events: [
      ...schedule.filter(({ id }) => !changes.has(id)),
      ...[...changes.values()].flatMap(({ before }) => (before ? [before] : [])),
    ],
    current: [...changes].every(([id, { after }]) => isSame(now.get(id) ?? null, after)),
  };
}
