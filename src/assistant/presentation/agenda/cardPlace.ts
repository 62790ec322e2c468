import {
  type AmbiguousChoice,
  addDays,
  type ClockReading,
  DAY_MINUTES,
  type DateKey,
  eventEnd,
  wallTimeToInstant,
  zonedClock,
} from '@/core';
import type { B2Card } from '@/data/schemas';
import type { EventCard } from '../replyTypes';

const MINUTE = 60_000;

/** The instant of a local time. One that a clock change skips is moved on by the change, as clocks are. */
export function instantOf(date: DateKey, minute: number, zone: string, choice?: AmbiguousChoice): number {
  try {
    return wallTimeToInstant(date, minute, zone, choice);
  } catch {
    return wallTimeToInstant(addDays(date, -1), minute, zone, choice) + DAY_MINUTES * MINUTE;
  }
}

/** The bound of a range of minutes; 1440 is the next day's beginning. */
export const boundOf = (date: DateKey, minute: number, zone: string): number =>
  minute < DAY_MINUTES ? instantOf(date, minute, zone) : instantOf(addDays(date, 1), 0, zone);

export const startOf = ({ value, actualDate, display }: EventCard, zone: string): number =>
  display?.startInstant ??
  instantOf(actualDate, value.startMinute, value.timeZone || zone, value.repeat.dstPolicy?.ambiguous);

/** The last date of an all-day item. */
export const lastDate = ({ value, actualDate }: EventCard): DateKey =>
  eventEnd(actualDate, value.startMinute, value.duration, true).date;

export interface DayPart {
  from: number;
  to: number;
  start: number;
  end: number;
  /** Where the whole event begins and ends on the agenda's clock. */
  begins: ClockReading;
  ends: ClockReading;
}

/** The part of a date that an event with a time takes up. */
export function dayPart(card: EventCard, date: DateKey, zone: string): DayPart | null {
  const start = startOf(card, zone);
  const finish = start + card.value.duration * MINUTE;
  const [dayStart, dayEnd] = [boundOf(date, 0, zone), boundOf(date, DAY_MINUTES, zone)];
  const [from, to] = [Math.max(start, dayStart), Math.min(finish, dayEnd)];
  if (to <= from) return null;
  return {
    from,
    to,
    start: from === dayStart ? 0 : zonedClock(from, zone).minute,
    end: to === dayEnd ? DAY_MINUTES : zonedClock(to, zone).minute,
    begins: zonedClock(start, zone),
    ends: zonedClock(finish, zone),
  };
}

/** Whether a card lies on a date. */
export function touches(card: B2Card, date: DateKey, zone: string): boolean {
  if (card.kind !== 'event') return false;
  const { allDay, itemType } = card.value;
  if (allDay) return card.actualDate <= date && date <= lastDate(card);
  if (itemType === 'reminder') return zonedClock(startOf(card, zone), zone).date === date;
  return dayPart(card, date, zone) !== null;
}
