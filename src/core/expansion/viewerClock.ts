import { DAY_MINUTES, dayKey } from '../clock/dateKeys';
import { clockMinutes, instantAt } from '../clock/zoneClock';
import { ItemDays } from './itemDays';
import { clockEnd, type ItemOccurrences, keptByDay, type Placement } from './placements';

/** Two zones' calendars are at most this many days apart. */
export const APART = 2;

/**
 * Whole days keep their date in every zone; what has a time stands where the viewer's clock shows its
 * instant.
 */
export function placeFor(zone: string, ownZone: string, placement: Placement): Placement | null {
  const { occurrence, day, missing } = placement;
  if (occurrence.allDay) return placement;
  if (missing) return null;
  const { startMinute, duration, repeat } = occurrence;
  const instant =
    occurrence.startInstant ?? instantAt(day, startMinute, ownZone, repeat.dstPolicy?.ambiguous);
  if (instant === null) return null;

  const start = clockMinutes(instant, zone);
  const viewedDay = Math.floor(start / DAY_MINUTES);
  const end = clockEnd(start, instant, duration, zone) - viewedDay * DAY_MINUTES;
  const viewed = { ...occurrence };
  viewed.displayDate = dayKey(viewedDay);
  viewed.displayStartMinute = start - viewedDay * DAY_MINUTES;
  viewed.displayDuration = Math.min(end, DAY_MINUTES) - viewed.displayStartMinute;
  return { occurrence: viewed, day: viewedDay, end, missing: false };
}

/** What an item of another zone shows on the days of a viewer's clock. */
export const viewerDays = (zone: string, ownZone: string, occurrences: ItemOccurrences): ItemDays =>
  new ItemDays(occurrences, occurrences.reach + 1 + APART, APART, {
    startingOn: keptByDay((ownDay) =>
      occurrences.startingOn(ownDay).flatMap((placement) => placeFor(zone, ownZone, placement) ?? []),
    ),
  });
