/*
 * Words and measures for series and reminder cards: the segments of a progress bar, the counts,
 * and what happened to a single occurrence. Each function works from its arguments alone and
 * leaves the language to the translations.
 */
import type { ClockFormat } from '@/core';
import type { B2SeriesProgress } from '@/data/schemas';
import { t } from '@/i18n';
import { shortDate, timeRange } from './wording';

export interface SeriesSegment {
  kind: 'past' | 'left';
  weight: number;
}

/** Up to here each occurrence has a tick of its own. */
const MOST_TICKS = 40;

export function seriesSegments(past: number, left: number): SeriesSegment[] {
  // Longer series get at most two parts sized by weight: 30 past and 20 left give weights 30 and
  // 20. A part with nothing in it is dropped.
  if (past + left > MOST_TICKS) {
    const parts: SeriesSegment[] = [
      { kind: 'past', weight: past },
      { kind: 'left', weight: left },
    ];
    return parts.filter(({ weight }) => weight > 0);
  }
  // Up to and including 40, each occurrence is a segment of equal weight with the past ones first:
  // 3 past and 2 left make five segments. Two zeros give an empty list.
  return Array.from({ length: past + left }, (_, index) => ({
    kind: index < past ? 'past' : 'left',
    weight: 1,
  }));
}

/**
 * A missing `left` means that no total can be told; a `left` of 0 still counts as known, so 5 past
 * gives a total of 5.
 */
export const seriesProgressText = (past: number, left?: number): string =>
  left === undefined
    ? t('ask.series.progressOpen', { past })
    : t('ask.series.progress', { left, total: past + left, past });

export const reminderCount = (count: number, alarms: number): string =>
  alarms > 0 ? t('ask.reminders.countWithAlarms', { count, alarms }) : t('ask.reminders.count', { count });

export const changeCount = (count: number): string => t('ask.series.changes', { count });

/** What happened to one occurrence of a series. */
export function seriesChangeText(
  { date, kind, to }: B2SeriesProgress['changes'][number],
  format: ClockFormat,
): string {
  if (kind === 'removed') return t('ask.series.change.removed');
  // Without a new place there is no time to name, so such a change is worded as a plain one.
  if (kind === 'changed' || !to) return t('ask.series.change.changed');
  const time = timeRange(to.start, to.end, format);
  return to.date === date
    ? t('ask.series.change.moved', { time })
    : t('ask.series.change.movedDay', { date: shortDate(to.date), time });
}
