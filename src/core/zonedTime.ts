import { calendarLocale, calendarText, monthDayName, monthName, weekdayName } from './calendarText';
import { addDays, dayDifference, dayKey, MAX_EVENT_DURATION, parseDateKey } from './dateKeys';
import type {
  AmbiguousChoice,
  ClockReading,
  DateKey,
  DstPolicy,
  ItemType,
  RepeatRule,
  Timing,
} from './types';

const DAY_MINUTES = 1440;
const MINUTE_MS = 60_000;
const HOUR_MS = 3_600_000;

/** Zone formatters are slow to make; one for each zone serves the program's life. */
const clocks = new Map<string, Intl.DateTimeFormat>();

function clockOf(zone: string): Intl.DateTimeFormat {
  let clock = clocks.get(zone);
  if (!clock) {
    // "en-CA" gives plain digits whatever the user's locale.
    clock = new Intl.DateTimeFormat('en-CA', {
      timeZone: zone,
      hourCycle: 'h23',
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
    });
    clocks.set(zone, clock);
  }
  return clock;
}

function platformReading(instant: number, zone: string): ClockReading {
  const parts: Partial<Record<Intl.DateTimeFormatPartTypes, string>> = {};
  for (const { type, value } of clockOf(zone).formatToParts(instant)) parts[type] = value;
  const year = (parts.year ?? '').padStart(4, '0');
  return {
    date: `${year}-${parts.month}-${parts.day}`,
    // Some engines print midnight as 24.
    minute: (Number(parts.hour) % 24) * 60 + Number(parts.minute),
  };
}

function platformOffset(instant: number, zone: string): number {
  const { date, minute } = platformReading(instant, zone);
  return parseDateKey(date) + minute * MINUTE_MS - instant;
}

/** The distinct distances from UTC that a zone's clock has from one instant to another. */
interface ZoneStretch {
  from: number;
  to: number;
  offsets: readonly number[];
}

/**
 * Since then every clock is whole minutes from UTC, and none has changed and changed back within six days: one that
 * reads the same offset at both ends of a stretch keeps it throughout.
 */
const REGULAR_SINCE = Date.UTC(1973, 0, 1);

const MOST_STRETCHES = 256;
const stretches = new Map<string, ZoneStretch>();

/** The stretch last asked for in each zone: most readings are of times near it. */
const latestStretches = new Map<string, ZoneStretch>();

function findStretch(midnight: number, zone: string): ZoneStretch {
  const from = midnight - 48 * HOUR_MS;
  const to = midnight + 48 * HOUR_MS;
  const offsets = new Set([platformOffset(from, zone), platformOffset(to, zone)]);
  if (offsets.size > 1 || from < REGULAR_SINCE) {
    for (let instant = from; instant < to; instant += 6 * HOUR_MS) offsets.add(platformOffset(instant, zone));
  }
  return { from, to, offsets: [...offsets] };
}

/** The offsets of a zone from two days before a date's UTC midnight to two days after it. */
function stretchAround(date: DateKey, zone: string): ZoneStretch {
  const key = `${zone}:${date}`;
  let stretch = stretches.get(key);
  if (!stretch) {
    stretch = findStretch(parseDateKey(date), zone);
    if (stretches.size >= MOST_STRETCHES) {
      const oldest = stretches.keys().next();
      if (!oldest.done) stretches.delete(oldest.value);
    }
    stretches.set(key, stretch);
  }
  latestStretches.set(zone, stretch);
  return stretch;
}

/** The one offset of a stretch, where the platform need not be asked again. */
const steadyOffset = ({ from, offsets }: ZoneStretch): number | undefined =>
  offsets.length === 1 && from >= REGULAR_SINCE ? offsets[0] : undefined;

/** The wall clock of an instant in a zone. */
export function zonedClock(instant: number, zone: string): ClockReading {
  const latest = latestStretches.get(zone);
  const offset = latest && instant >= latest.from && instant <= latest.to ? steadyOffset(latest) : undefined;
  if (offset === undefined) return platformReading(instant, zone);
  const minutes = Math.floor((instant + offset) / MINUTE_MS);
  const day = Math.floor(minutes / DAY_MINUTES);
  return { date: dayKey(day), minute: minutes - day * DAY_MINUTES };
}

/**
 * The instant of a local time. Of a local hour that a clock change repeats, `choice` takes the earlier or the
 * later instant; a time that a change skips fails.
 */
export function wallTimeToInstant(
  date: DateKey,
  minute: number,
  zone: string,
  choice: AmbiguousChoice = 'earlier',
): number {
  const naive = parseDateKey(date) + minute * MINUTE_MS;
  const instants = stretchAround(date, zone)
    .offsets.map((offset) => naive - offset)
    .filter((instant) => {
      const reading = zonedClock(instant, zone);
      return reading.date === date && reading.minute === minute;
    });
  if (instants.length === 0) {
    throw new Error('This local time does not exist because of daylight saving time.');
  }
  return choice === 'earlier' ? Math.min(...instants) : Math.max(...instants);
}

const NAMES_DAYS_IN_ORDER = /^(zh|ja|ko)\b/i;

/** The two heading texts of a date. */
export function dateHeading(date: DateKey): { main: string; month: string } {
  const utc = new Date(parseDateKey(date));
  const [month, day, weekday] = [utc.getUTCMonth(), utc.getUTCDate(), utc.getUTCDay()];
  if (NAMES_DAYS_IN_ORDER.test(calendarLocale())) {
    return { main: monthDayName(month, day), month: weekdayName(weekday, 'short') };
  }
  const main = calendarText('core.dateHeading.main', { weekday: weekdayName(weekday), day });
  return {
    main: main.charAt(0).toUpperCase() + main.slice(1),
    month: calendarText('core.dateHeading.month', { month: String(month + 1), name: monthName(month) }),
  };
}

/** The wall clock at which an item ends; of an all-day item the last covered date. */
export function eventEnd(
  date: DateKey,
  startMinute: number,
  duration: number,
  allDay: boolean,
  zone?: string,
): ClockReading {
  if (allDay) {
    return { date: addDays(date, Math.max(0, Math.ceil(duration / DAY_MINUTES) - 1)), minute: 0 };
  }
  if (zone) return zonedClock(wallTimeToInstant(date, startMinute, zone) + duration * MINUTE_MS, zone);
  const end = startMinute + duration;
  return { date: addDays(date, Math.floor(end / DAY_MINUTES)), minute: end % DAY_MINUTES };
}

function minutesBetween(
  startDate: DateKey,
  startMinute: number,
  endDate: DateKey,
  endMinute: number,
  allDay: boolean,
  zone?: string,
): number {
  if (allDay) return (dayDifference(startDate, endDate) + 1) * DAY_MINUTES;
  if (zone) {
    const start = wallTimeToInstant(startDate, startMinute, zone);
    return (wallTimeToInstant(endDate, endMinute, zone) - start) / MINUTE_MS;
  }
  return dayDifference(startDate, endDate) * DAY_MINUTES + endMinute - startMinute;
}

/** The length of a chosen start and end in minutes. */
export function rangeDuration(
  startDate: DateKey,
  startMinute: number,
  endDate: DateKey,
  endMinute: number,
  allDay: boolean,
  zone?: string,
): number {
  const minutes = minutesBetween(startDate, startMinute, endDate, endMinute, allDay, zone);
  if (!Number.isInteger(minutes) || minutes < 1 || minutes > MAX_EVENT_DURATION) {
    throw new Error('Choose an end after the start, within 366 days.');
  }
  return minutes;
}

/** The part of one day that an event takes up; instants in milliseconds, `start` and `end` as minutes of the day. */
export interface OccupiedInterval {
  from: number;
  to: number;
  start: number;
  end: number;
  /** The item's own start and end. */
  origin: number;
  finish: number;
  dayStart: number;
  dayEnd: number;
}

interface Occupant extends Timing {
  allDay: boolean;
  itemType: ItemType;
  timeZone?: string;
  repeat: RepeatRule;
  startInstant?: number;
}

const ambiguousChoice = (policy: DstPolicy | undefined): AmbiguousChoice => policy?.ambiguous ?? 'earlier';

/** The part of a day, on the user's clock, that an event starting on `actualDate` takes up, or null. */
export function occupiedInterval(
  item: Occupant,
  actualDate: DateKey,
  day: DateKey,
  zone: string,
): OccupiedInterval | null {
  if (item.allDay || item.itemType !== 'event') return null;
  const origin =
    item.startInstant ??
    wallTimeToInstant(
      actualDate,
      item.startMinute,
      item.timeZone || zone,
      ambiguousChoice(item.repeat.dstPolicy),
    );
  const finish = origin + item.duration * MINUTE_MS;
  const dayStart = wallTimeToInstant(day, 0, zone);
  const dayEnd = wallTimeToInstant(addDays(day, 1), 0, zone);
  const from = Math.max(origin, dayStart);
  const to = Math.min(finish, dayEnd);
  if (to <= from) return null;
  return {
    from,
    to,
    start: from === dayStart ? 0 : zonedClock(from, zone).minute,
    end: to === dayEnd ? DAY_MINUTES : zonedClock(to, zone).minute,
    origin,
    finish,
    dayStart,
    dayEnd,
  };
}
