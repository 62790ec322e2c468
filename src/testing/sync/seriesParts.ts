import { nextRepeatInstances, type ScheduleItem } from '@/core';

/** The parts of a series that both go on at the same time. */
export function doubledParts(events: readonly ScheduleItem[]): string[] {
  const parts = events
    .filter(({ linkedEventId, repeat }) => !linkedEventId && repeat.frequency !== 'none')
    .map((item) => ({
      id: item.id,
      root: item.seriesRootId ?? item.id,
      dates: nextRepeatInstances(item.date, item.repeat, item, item.date, 12).map(({ date }) => date),
    }));
  return parts.flatMap(({ id, root, dates }, index) =>
    parts.slice(index + 1).flatMap((other) => {
      const shared = other.root === root ? other.dates.filter((date) => dates.includes(date)) : [];
      // A part that was moved can meet its neighbour once.
      return shared.length > 1 ? [`${id} and ${other.id} both come on ${shared}`] : [];
    }),
  );
}
