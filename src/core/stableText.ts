import { compareText } from './compareText';
import type { ScheduleItem } from './types';

function write(value: unknown): string | undefined {
  if (value === null || typeof value !== 'object') return JSON.stringify(value);
  if ('toJSON' in value && typeof value.toJSON === 'function') return JSON.stringify(value);
  if (Array.isArray(value)) return `[${value.map((entry) => write(entry) ?? 'null').join(',')}]`;
  const members: string[] = [];
  for (const [name, member] of Object.entries(value).sort(([a], [b]) => compareText(a, b))) {
    const text = write(member);
    if (text !== undefined) members.push(`${JSON.stringify(name)}:${text}`);
  }
  return `{${members.join(',')}}`;
}

/** The JSON text of a value with the members of every object in the order of their names. */
export const stableStringify = (value: unknown): string => write(value) ?? 'null';

/** The text by which the application of a plan is told from that of another. */
export const executionFingerprint = stableStringify;

/** The canonical text of a list of items, whatever their order and whether defaults are written out. */
export const scheduleSnapshotFingerprint = (items: readonly ScheduleItem[]): string =>
  stableStringify(
    [...items]
      .sort((a, b) => compareText(a.id, b.id))
      .map((item) => ({
        ...item,
        note: item.note ?? '',
        exceptions: item.exceptions ?? {},
        colorId: item.colorId ?? null,
        revision: item.revision ?? 0,
      })),
  );
