import type { LaidOutOccurrence, Occurrence } from '../types';
import { compareOccurrences } from './occurrenceOrder';

/**
 * Places a day's timed events side by side. Events that meet, directly or through others, form a cluster and
 * share its columns; each takes the first column that is free again at its start.
 */
export function layoutEvents(occurrences: readonly Occurrence[]): LaidOutOccurrence[] {
  const events = occurrences
    .filter(({ allDay, itemType }) => !allDay && itemType === 'event')
    .sort(compareOccurrences);

  let clusterEnd = 0;
  // Where the last event of each of the cluster's columns ends; every event keeps its cluster's list.
  let columnEnds: number[] = [];
  return events
    .map((event) => {
      const start = event.displayStartMinute;
      const end = start + event.displayDuration;
      if (start >= clusterEnd) columnEnds = [];
      clusterEnd = Math.max(clusterEnd, end);
      const free = columnEnds.findIndex((columnEnd) => columnEnd <= start);
      const column = free === -1 ? columnEnds.length : free;
      columnEnds[column] = end;
      return { event, column, columnEnds };
    })
    .map(({ event, column, columnEnds: { length: columns } }) => ({ ...event, column, columns }));
}
