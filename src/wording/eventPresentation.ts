import {
  type ClockFormat,
  type ClockReading,
  type DateKey,
  dayDifference,
  eventEnd,
  formatMinute,
  type Occurrence,
  parseDateKey,
  type ScheduleItem,
  wallTimeToInstant,
  zonedClock,
} from '@/core';
import { dateLabel, t } from '@/i18n';
import { joinMeta } from './joinMeta';
import { zoneCity, zoneLabel, zoneOffset } from './zoneLabel';

const MINUTE = 60_000;
const FULL_DATE = { weekday: 'short', year: 'numeric', month: 'short', day: 'numeric' } as const;

/** What the wording reads; an item is worded as the occurrence on its own date. */
export type Worded = Pick<
  ScheduleItem,
  'date' | 'startMinute' | 'duration' | 'allDay' | 'itemType' | 'timeZone' | 'repeat'
> &
  Partial<Pick<Occurrence, 'actualDate' | 'occurrenceDate' | 'startInstant'>>;

export interface PresentationOptions {
  /** Whether the dates of the summary name their weekday. */
  weekday?: boolean;
}

/** The date and time of an occurrence in words, on the viewer's clock. */
export interface OccurrencePresentation {
  primary: string;
  secondary: string;
  /** Date and time in one line. */
  summary: string;
  date: string;
  time: string;
  /** Of what has a time: the clock it is told by. */
  zone?: string;
  /** The clock changes between start and end. */
  zoneChanges: boolean;
  /** The time on the item's own clock, where that is another one. */
  original?: string;
  startDate: DateKey;
  startMinute: number;
  endDate: DateKey;
}

interface Span {
  start: ClockReading;
  end: ClockReading;
  zone?: string;
  zoneChanges: boolean;
  original?: string;
}

const actualDateOf = (item: Worded): DateKey => item.actualDate ?? item.occurrenceDate ?? item.date;

/** Null when the clock of the item's zone skips its start. */
function startInstantOf(item: Worded, date: DateKey, zone: string): number | null {
  if (item.startInstant !== undefined) return item.startInstant;
  try {
    return wallTimeToInstant(date, item.startMinute, zone, item.repeat.dstPolicy?.ambiguous);
  } catch {
    return null;
  }
}

/** A start that no clock shows can't be converted: the item's own date and minute are told as they are. */
function unconvertedSpan(item: Worded, date: DateKey, zone: string): Span {
  const start = { date, minute: item.startMinute };
  const end = item.itemType === 'event' ? eventEnd(date, item.startMinute, item.duration, false) : start;
  return {
    start,
    end,
    zone: zoneLabel(zone, parseDateKey(date) + item.startMinute * MINUTE),
    zoneChanges: false,
  };
}

function originalText(
  item: Worded,
  date: DateKey,
  zone: string,
  instant: number,
  clock: (minute: number) => string,
): string {
  const start = { date: dateLabel(date, FULL_DATE), start: clock(item.startMinute) };
  const label = zoneLabel(zone, instant);
  if (item.itemType !== 'event') return t('schedule.original.reminder', { ...start, zone: label });
  const end = zonedClock(instant + item.duration * MINUTE, zone);
  return end.date === date
    ? t('schedule.original.event', { ...start, end: clock(end.minute), zone: label })
    : t('schedule.original.eventAcrossDays', {
        ...start,
        endDate: dateLabel(end.date, FULL_DATE),
        end: clock(end.minute),
        zone: label,
      });
}

function spanOf(item: Worded, viewerZone: string, clock: (minute: number) => string): Span {
  const date = actualDateOf(item);
  if (item.allDay) {
    return { start: { date, minute: 0 }, end: eventEnd(date, 0, item.duration, true), zoneChanges: false };
  }
  const ownZone = item.timeZone || viewerZone;
  const instant = startInstantOf(item, date, ownZone);
  if (instant === null) return unconvertedSpan(item, date, ownZone);

  const isEvent = item.itemType === 'event';
  const endInstant = instant + item.duration * MINUTE;
  const start = zonedClock(instant, viewerZone);
  const from = zoneOffset(viewerZone, instant);
  const to = isEvent ? zoneOffset(viewerZone, endInstant) : from;
  return {
    start,
    end: isEvent ? zonedClock(endInstant, viewerZone) : start,
    zone:
      from === to
        ? zoneLabel(viewerZone, instant)
        : t('schedule.zone.change', { city: zoneCity(viewerZone), from, to }),
    zoneChanges: from !== to,
    original: ownZone === viewerZone ? undefined : originalText(item, date, ownZone, instant, clock),
  };
}

function timeText(item: Worded, { start, end }: Span, clock: (minute: number) => string): string {
  if (item.allDay) {
    const count = dayDifference(start.date, end.date) + 1;
    return count === 1 ? t('schedule.time.allDay') : t('schedule.time.allDayDays', { count });
  }
  if (item.itemType !== 'event') return clock(start.minute);
  return t('schedule.range.times', { start: clock(start.minute), end: clock(end.minute) });
}

/** Words the date and time of an occurrence as every screen shows them, in the viewer's zone. */
export function eventPresentation(
  item: Worded,
  zone: string,
  timeFormat?: ClockFormat,
  { weekday = false }: PresentationOptions = {},
): OccurrencePresentation {
  const clock = (minute: number) => formatMinute(minute, timeFormat);
  const span = spanOf(item, zone, clock);
  const { start, end, zoneChanges } = span;
  const isSpread = start.date !== end.date;
  const year = start.date.slice(0, 4) === end.date.slice(0, 4) ? undefined : 'numeric';
  const shortDate = (date: DateKey) =>
    dateLabel(date, { weekday: weekday ? 'short' : undefined, year, month: 'short', day: 'numeric' });

  const time = timeText(item, span, clock);
  const fullDate = dateLabel(start.date, FULL_DATE);
  const date = isSpread
    ? t('schedule.range.dates', { start: fullDate, end: dateLabel(end.date, FULL_DATE) })
    : fullDate;

  let summary: string;
  if (!isSpread) summary = t('schedule.summary.dateTime', { date: shortDate(start.date), time });
  else if (item.allDay) {
    const [first, last] = [shortDate(start.date), shortDate(end.date)];
    summary = t('schedule.summary.allDaySpan', { start: first, end: last, time });
  } else {
    summary = t('schedule.summary.span', {
      startDate: shortDate(start.date),
      startTime: clock(start.minute),
      endDate: shortDate(end.date),
      endTime: clock(end.minute),
    });
  }

  return {
    primary: isSpread ? summary : date,
    secondary: joinMeta([
      isSpread ? dateLabel(start.date, { year: 'numeric' }) : time,
      zoneChanges && span.zone,
    ]),
    summary,
    date,
    time,
    zone: span.zone,
    zoneChanges,
    original: span.original,
    startDate: start.date,
    startMinute: start.minute,
    endDate: end.date,
  };
}

/** When it begins, in short. */
export const eventStartSummary = (
  { startDate, startMinute, zone }: OccurrencePresentation,
  timeFormat?: ClockFormat,
): string =>
  t('schedule.summary.dateTime', {
    date: dateLabel(startDate, { month: 'short', day: 'numeric' }),
    time: zone ? formatMinute(startMinute, timeFormat) : t('schedule.time.allDay'),
  });
