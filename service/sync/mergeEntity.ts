import { isDeepStrictEqual } from 'node:util';
import type { ScheduleItem } from '@/core';
import { savedSchedule } from '@/data/records/savedSchedule';
import { type SyncEntity, syncEntitySchema } from '@/data/schemas';

type Fields = Readonly<Record<string, unknown>>;

/** What was changed since the start, over what the cloud holds. */
export function mergeFields(start: Fields, sent: Fields, cloud: Fields): Record<string, unknown> {
  const names = new Set([...Object.keys(cloud), ...Object.keys(sent)]);
  const merged = [...names].map((name) => {
    const isUntouched = isDeepStrictEqual(start[name], sent[name]);
    return [name, isUntouched ? cloud[name] : sent[name]];
  });
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined));
}

const exceptionsOf = ({ value }: SyncEntity): Fields => ('exceptions' in value && value.exceptions) || {};

/** Whether the app could save the item, a linked reminder together with its event. */
function isSound(item: ScheduleItem, event: ScheduleItem | undefined): boolean {
  try {
    savedSchedule(event ? [item, event] : [item]);
    return true;
  } catch {
    return false; // it throws for whatever breaks its rules
  }
}

/**
 * The version that holds the changes of two devices: the cloud's, with the fields that the other device changed since
 * the version it started from. Fields that don't go together leave the sent version as it is.
 */
export function mergeEntity(
  start: SyncEntity | null,
  sent: SyncEntity,
  cloud: SyncEntity,
  findEvent: (id: string) => ScheduleItem | undefined,
): SyncEntity {
  if (!start) return sent;
  const value = mergeFields({ ...start.value }, { ...sent.value }, { ...cloud.value });
  const exceptions = mergeFields(exceptionsOf(start), exceptionsOf(sent), exceptionsOf(cloud));
  if (Object.keys(exceptions).length > 0) value.exceptions = exceptions;
  else delete value.exceptions;
  if (sent.kind !== 'category') {
    // Devices tell by it that an item has changed under an open form.
    const revisionOf = ({ value }: SyncEntity) => ('revision' in value && value.revision) || 0;
    value.revision = Math.max(revisionOf(sent), revisionOf(cloud) + 1);
  }
  const { data: merged } = syncEntitySchema.safeParse({ kind: sent.kind, value });
  if (!merged) return sent;
  if (merged.kind !== 'event') return merged;
  const { linkedEventId } = merged.value;
  return isSound(merged.value, linkedEventId ? findEvent(linkedEventId) : undefined) ? merged : sent;
}
