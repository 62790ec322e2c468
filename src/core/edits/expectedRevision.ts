import { stableStringify } from '../stableText';
import type { ScheduleItem } from '../types';

const contentOf = (item: ScheduleItem): string => stableStringify({ ...item, revision: 0 });

/**
 * The revision with which an item may be edited that somebody has before them as `seen`. Where nothing but that was
 * raised, as by the cloud's answer to the change before, the edit goes on.
 */
export function expectedRevision(schedule: readonly ScheduleItem[], seen: ScheduleItem | null): number {
  const now = seen && schedule.find(({ id }) => id === seen.id);
  return (now && contentOf(now) === contentOf(seen) ? now : seen)?.revision ?? 0;
}
