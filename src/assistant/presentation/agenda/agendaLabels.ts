/*
 * Builds the wording and spacing of an agenda's days: a spoken label for a day drawn as a bar,
 * short date texts, and the gap above a row of free time. The spoken label gathers the bar's
 * segments by kind, turns each kind into one list of time ranges, and joins these after the date
 * and the count text it is handed. The functions keep no state.
 */
import type { ClockFormat, DateKey } from '@/core';
import { formatDay, formatNumber, type TextKey, t } from '@/i18n';
import { a11yJoin, clock } from '../wording';
import type { BarSegment } from './agendaAxis';

function spokenTimes(segments: readonly BarSegment[], format: ClockFormat): string {
  const times = segments.map(({ start, end }) =>
    t('ask.a11y.timeRange', { start: clock(start, format), end: clock(end, format) }),
  );
  // The last range is taken off so that it can be joined with "and"; a single range is returned as
  // it is, and no ranges give an empty string.
  const last = times.pop() ?? '';
  return times.length > 0 ? t('ask.list.and', { list: a11yJoin(times), last }) : last;
}

/** What is read out for a day that is drawn as a bar. */
export function compactLabel(
  date: DateKey,
  countText: string,
  segments: readonly BarSegment[],
  format: ClockFormat,
): string {
  const part = (kind: BarSegment['kind'], key: TextKey): string => {
    const times = spokenTimes(
      segments.filter((segment) => segment.kind === kind),
      format,
    );
    // Without times the empty string is passed on, so a kind that has no segments gets no label of
    // its own.
    return times && t(key, { times });
  };
  return a11yJoin([
    formatDay(date, { weekday: 'long', month: 'short', day: 'numeric' }),
    countText,
    part('busy', 'ask.a11y.busy'),
    part('proposed', 'ask.a11y.proposed'),
  ]);
}

/** "周三 9" */
export const compactDate = (date: DateKey): string =>
  t('ask.date.compact', {
    weekday: formatDay(date, { weekday: 'short' }),
    day: formatNumber(Number(date.slice(-2))),
  });

export function rangeTitle(first: DateKey, last: DateKey): string {
  const text = (date: DateKey): string => formatDay(date, { month: 'short', day: 'numeric' });
  return t('ask.date.range', { from: text(first), to: text(last) });
}

/** Free minutes and the space above their row; in between it grows evenly. */
const SPACING = [
  [30, 4],
  [120, 8],
  [240, 12],
  [540, 16],
] as const;

/** The longer the free time, the more space above its row. */
export function freeTopSpacing(minutes: number): number {
  // Finds the first step that is long enough. Beyond 540 minutes there is none, the index is -1
  // and the last step's 16 is returned; up to 30 minutes the index is 0 and the result is 4.
  const next = SPACING.findIndex(([length]) => minutes <= length);
  const [to, above] = SPACING[next] ?? SPACING[3];
  const [from, below] = SPACING[next - 1] ?? [to, above];
  if (next <= 0) return above;
  // Interpolates between two steps, then rounds to a multiple of 4: 75 minutes lie halfway between
  // 30 and 120, which gives 6 and rounds to 8, while 300 minutes give 12.8 and round to 12.
  const exact = below + ((minutes - from) / (to - from)) * (above - below);
  return Math.round(exact / 4) * 4;
}
