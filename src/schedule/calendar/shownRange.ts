import type { DateKey } from '@/core';
import { DAY_CIRCLE } from './stripCalendarLayout';

interface Band {
  /** Whether the row has any of the shown days. */
  visible: boolean;
  start: number;
  width: number;
}

/** Where the band behind the shown days stands in a week's row. */
export function shownBand(
  week: readonly DateKey[],
  first: DateKey | undefined,
  last: DateKey | undefined,
  cellWidth: number,
): Band {
  const isShown = (day: DateKey): boolean =>
    first !== undefined && last !== undefined && first <= day && day <= last;
  const from = week.findIndex(isShown);
  const to = from + Math.max(0, week.filter(isShown).length - 1);
  return {
    visible: from >= 0,
    start: from * cellWidth + (cellWidth - DAY_CIRCLE) / 2,
    width: (to - from) * cellWidth + DAY_CIRCLE,
  };
}
