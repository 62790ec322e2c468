import type { DateKey, ScheduleItem } from '@/core';
import { landingBefore, landingPlan, type ScheduleFocus, type ScheduleLanding } from '@/items';

interface LandingHighlight {
  /** The occurrences to highlight. */
  highlighted: ReadonlySet<string>;
  /** The occurrence to scroll to. */
  focus: ScheduleFocus | null;
}

/** What the list of a day shows of a landing that plays; null when that is nothing. */
export function landingHighlight(
  landing: ScheduleLanding | null,
  events: readonly ScheduleItem[],
  date: DateKey,
  zone: string,
): LandingHighlight | null {
  if (landing?.phase !== 'play') return null;
  const { changes, occurrences, anchor, request } = landing;
  // Negative, so that it never equals a number of the navigation state.
  const focus = anchor.displayDate === date ? { event: anchor, request: -request } : null;
  if (!changes) return { highlighted: new Set(occurrences.map(({ occurrenceId }) => occurrenceId)), focus };
  const before = landingBefore(events, changes);
  if (!before.current) return { highlighted: new Set(), focus };
  const { rings } = landingPlan({
    before: before.events,
    after: events,
    changes,
    days: [date],
    zone,
    hourHeight: 1,
    width: 1,
    limit: 0,
  });
  return { highlighted: rings, focus };
}

/** How many changes there are on the day that is announced. */
export const announcedCount = ({ changes, occurrences, anchor, count }: ScheduleLanding): number =>
  changes ? count : occurrences.filter(({ displayDate }) => displayDate === anchor.displayDate).length;
