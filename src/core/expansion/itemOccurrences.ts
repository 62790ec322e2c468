import { DAY_MINUTES, dayNumber } from '../clock/dateKeys';
import { instantAt } from '../clock/zoneClock';
import { occurrenceKeyDate } from '../rules/occurrenceKeys';
import { NO_DAY } from '../rules/recurrenceDays';
import { ruleCalendar } from '../rules/ruleCalendar';
import type { Occurrence, OccurrenceKey, RepeatInstance, ScheduleItem, Timing } from '../types';
import { patchedOccurrences } from './patchedOccurrences';
import {
  blankOccurrence,
  clockEnd,
  type ItemOccurrences,
  keptByDay,
  nextOrMoved,
  type Placement,
} from './placements';

const none: readonly Placement[] = [];

/** Places an instance of the item's rule on a day; null when it was deleted or moved to another one. */
function place(
  item: ScheduleItem,
  zone: string | undefined,
  instance: RepeatInstance,
  day: number,
  blank?: Occurrence,
): Placement | null {
  const { key, patternId, slotId } = instance;
  const exception = item.exceptions?.[key];
  if (exception?.cancelled) return null;
  const patch = exception?.patch;
  const actualDate = patch?.date ?? instance.date;
  if (patch?.date !== undefined && dayNumber(patch.date) !== day) return null;
  const startMinute = patch?.startMinute ?? instance.startMinute;
  const duration = patch?.duration ?? instance.duration;
  const allDay = patch?.allDay ?? item.allDay;

  const timed = zone !== undefined && !allDay;
  const startInstant = timed ? instantAt(day, startMinute, zone, item.repeat.dstPolicy?.ambiguous) : null;
  const missing = timed && startInstant === null;
  const dayStart = day * DAY_MINUTES;
  const end =
    timed && startInstant !== null
      ? clockEnd(dayStart + startMinute, startInstant, duration, zone) - dayStart
      : startMinute + duration;

  const occurrence =
    blank && !patch && !missing
      ? { ...blank }
      : blankOccurrence({ ...item, ...patch, date: item.date }, zone, startInstant !== null);
  occurrence.startMinute = startMinute;
  occurrence.duration = duration;
  occurrence.actualDate = actualDate;
  occurrence.occurrenceDate = instance.date;
  occurrence.occurrenceKey = key;
  occurrence.occurrenceId = `${item.id}:${key}`;
  occurrence.displayDate = actualDate;
  occurrence.displayStartMinute = startMinute;
  occurrence.displayDuration = allDay ? DAY_MINUTES : Math.min(end, DAY_MINUTES) - startMinute;
  if (patternId !== undefined) occurrence.patternId = patternId;
  if (slotId !== undefined) occurrence.slotId = slotId;
  if (startInstant !== null) occurrence.startInstant = startInstant;
  if (exception?.done) occurrence.doneAt = exception.done;
  return { occurrence, day, end, missing };
}

/** How many days after its own an occurrence can still run; a clock change may take it one day further. */
function reachOf(item: ScheduleItem): number {
  const { repeat, startMinute, duration } = item;
  let longest = duration;
  let latestEnd = startMinute + duration;
  const consider = (time: Timing): void => {
    longest = Math.max(longest, time.duration);
    latestEnd = Math.max(latestEnd, time.startMinute + time.duration);
  };
  repeat.weekdayTimes?.forEach(consider);
  for (const { times } of repeat.patterns ?? []) times.forEach(consider);
  for (const [, patch] of patchedOccurrences(item)) {
    consider({ startMinute: DAY_MINUTES, duration: longest, ...patch });
  }
  return Math.ceil(latestEnd / DAY_MINUTES);
}

/**
 * Most items of a schedule are of this kind, so they take as little as they can until their day is asked for.
 */
class OneTimeOccurrence implements ItemOccurrences {
  readonly first: number;
  readonly last: number;
  readonly reach: number;
  private placements: readonly Placement[] | undefined;

  constructor(
    private readonly item: ScheduleItem,
    readonly zone: string | undefined,
  ) {
    const { date, exceptions } = item;
    this.first = dayNumber(exceptions?.[date]?.patch?.date ?? date);
    this.last = this.first;
    this.reach = reachOf(item);
  }

  next(from: number, to: number): number {
    return from <= this.first && this.first <= to ? this.first : NO_DAY;
  }

  startingOn(day: number): readonly Placement[] {
    if (day !== this.first) return none;
    if (!this.placements) {
      const { date, startMinute, duration } = this.item;
      const placement = place(this.item, this.zone, { date, key: date, startMinute, duration }, day);
      this.placements = placement ? [placement] : none;
    }
    return this.placements;
  }
}

function seriesOccurrences(item: ScheduleItem, zone: string | undefined): ItemOccurrences {
  const { first, last, nextDay, instancesOn } = ruleCalendar(item.date, item.repeat);
  const movedTo = new Map<number, OccurrenceKey[]>();
  for (const [key, { date }] of patchedOccurrences(item)) {
    if (date === undefined || date === occurrenceKeyDate(key)) continue;
    const day = dayNumber(date);
    movedTo.set(day, [...(movedTo.get(day) ?? []), key]);
  }
  const instancesFor = (day: number): RepeatInstance[] => {
    const instances = instancesOn(day, item);
    for (const key of movedTo.get(day) ?? []) {
      const ruleDay = dayNumber(occurrenceKeyDate(key));
      instances.push(...instancesOn(ruleDay, item).filter((instance) => instance.key === key));
    }
    return instances;
  };

  let blank: Occurrence | undefined;
  return {
    zone,
    first: Math.min(first, ...movedTo.keys()),
    last: Math.max(last, ...movedTo.keys()),
    reach: reachOf(item),
    next: nextOrMoved(nextDay, movedTo),
    startingOn: keptByDay((day) => {
      blank ??= blankOccurrence(item, zone, zone !== undefined && !item.allDay);
      const placements: Placement[] = [];
      for (const instance of instancesFor(day)) {
        const placement = place(item, zone, instance, day, blank);
        if (placement) placements.push(placement);
      }
      return placements;
    }),
  };
}

/** The occurrences of an item that follows its own rule, on its own clock or else the viewer's. */
export function ownOccurrences(item: ScheduleItem, viewerZone: string | undefined): ItemOccurrences {
  const zone = item.timeZone || viewerZone;
  return item.repeat.frequency === 'none' ? new OneTimeOccurrence(item, zone) : seriesOccurrences(item, zone);
}
