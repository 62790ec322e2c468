import type { DateKey } from '@/core';
import type { B2Card, B2Slot } from '@/data/schemas';
import type { CardOf } from './replyTypes';

export interface FreeSegment {
  kind: 'free' | 'busy' | 'suggested';
  start: number;
  end: number;
}

const isFilled = ({ start, end }: { start: number; end: number }): boolean => end > start;

/** A free piece with the suggested time cut out of it. */
function withSuggested(free: FreeSegment, suggested: B2Slot | undefined): FreeSegment[] {
  if (!suggested || suggested.start >= free.end || suggested.end <= free.start) return [free];
  const start = Math.max(free.start, suggested.start);
  const end = Math.min(free.end, suggested.end);
  return [
    { kind: 'free', start: free.start, end: start },
    { kind: 'suggested', start, end },
    { kind: 'free', start: end, end: free.end },
  ];
}

/** The searched stretch of a day, piece by piece. */
export function freeSegments(
  { start, end, busy }: CardOf<'availability'>,
  suggested?: B2Slot,
): FreeSegment[] {
  const segments: FreeSegment[] = [];
  let cursor = start;
  for (const taken of busy) {
    const from = Math.max(cursor, taken.start);
    segments.push({ kind: 'free', start: cursor, end: from }, { kind: 'busy', start: from, end: taken.end });
    cursor = Math.max(cursor, taken.end);
  }
  segments.push({ kind: 'free', start: cursor, end });
  return segments
    .filter(isFilled)
    .flatMap((segment) => (segment.kind === 'free' ? withSuggested(segment, suggested) : segment))
    .filter(isFilled);
}

export interface ShareWindow {
  date: DateKey;
  start: number;
  end: number;
  timeZone?: string;
  suggested?: true;
}

/** The free times that can be sent to somebody: the suggested one first, in place of the one that holds it. */
export function shareWindows(days: readonly B2Card[], suggested?: B2Slot): ShareWindow[] {
  const windows = days.flatMap((day) =>
    day.kind === 'availability' ? day.windows.map(({ start, end }) => ({ date: day.date, start, end })) : [],
  );
  if (!suggested) return windows;
  const others = windows.filter(
    ({ date, start, end }) => date !== suggested.date || start > suggested.start || end < suggested.end,
  );
  return [{ ...suggested, suggested: true }, ...others];
}
