import type { ClockFormat, DateKey, WeekStart } from './types';

/** The longest item, weekday time and time slot: 366 days. */
export const MAX_EVENT_DURATION = 527_040;

const DAY_MS = 86_400_000;
const SHAPE = /^\d{4}-\d{2}-\d{2}$/;

/** Day numbers count days from 1970-01-01; this is the first that has a key. */
const FIRST_DAY = -683_003;

const digit = (key: string, index: number): number => key.charCodeAt(index) - 48;

/** The day number of a calendar date by plain arithmetic; months count from 1 and run over into other years. */
function dayOfDate(year: number, month: number, day: number): number {
  const shifted = month <= 2 ? year - 1 : year;
  const era = Math.floor(shifted / 400);
  const yearOfEra = shifted - era * 400;
  const dayOfYear = Math.floor((153 * (month + (month > 2 ? -3 : 9)) + 2) / 5) + day - 1;
  const dayOfEra = yearOfEra * 365 + Math.floor(yearOfEra / 4) - Math.floor(yearOfEra / 100) + dayOfYear;
  return era * 146_097 + dayOfEra - 719_468;
}

const pad = (value: number, length: number): string => String(value).padStart(length, '0');

function writeKey(dayNumber: number): DateKey {
  const sinceEra = dayNumber + 719_468;
  const era = Math.floor(sinceEra / 146_097);
  const dayOfEra = sinceEra - era * 146_097;
  const yearOfEra = Math.floor(
    (dayOfEra -
      Math.floor(dayOfEra / 1460) +
      Math.floor(dayOfEra / 36_524) -
      Math.floor(dayOfEra / 146_096)) /
      365,
  );
  const dayOfYear = dayOfEra - (365 * yearOfEra + Math.floor(yearOfEra / 4) - Math.floor(yearOfEra / 100));
  const shiftedMonth = Math.floor((5 * dayOfYear + 2) / 153);
  const day = dayOfYear - Math.floor((153 * shiftedMonth + 2) / 5) + 1;
  const month = shiftedMonth < 10 ? shiftedMonth + 3 : shiftedMonth - 9;
  const year = yearOfEra + era * 400 + (month <= 2 ? 1 : 0);
  return `${pad(year, 4)}-${pad(month, 2)}-${pad(day, 2)}`;
}

/** The keys of recently named days, each at the place of its number's last 12 bits: some eleven years. */
const SLOTS = 4096;
const slotDays = new Int32Array(SLOTS).fill(FIRST_DAY - 1);
const slotKeys: DateKey[] = new Array<DateKey>(SLOTS).fill('');

/** The key of a day number. */
export function dayKey(dayNumber: number): DateKey {
  const slot = dayNumber & (SLOTS - 1);
  const kept = slotKeys[slot];
  if (slotDays[slot] === dayNumber && kept !== undefined) return kept;
  const key = writeKey(dayNumber);
  slotDays[slot] = dayNumber;
  slotKeys[slot] = key;
  return key;
}

/** The day number that a text of the right shape names, or null when the calendar has no such day. */
function readDay(key: string): number | null {
  const year = digit(key, 0) * 1000 + digit(key, 1) * 100 + digit(key, 2) * 10 + digit(key, 3);
  const month = digit(key, 5) * 10 + digit(key, 6);
  const day = digit(key, 8) * 10 + digit(key, 9);
  if (year < 100 || month < 1 || month > 12 || day < 1) return null;
  if (day > 28 && day > dayOfDate(year, month + 1, 1) - dayOfDate(year, month, 1)) return null;
  return dayOfDate(year, month, day);
}

/** Whether a value is a date key of a real day. */
export const isDateKey = (value: unknown): value is DateKey =>
  typeof value === 'string' && SHAPE.test(value) && readDay(value) !== null;

/** The number of days from 1970-01-01 to a key; fails like `parseDateKey`. */
export function dayNumber(key: DateKey): number {
  if (typeof key !== 'string' || !SHAPE.test(key)) throw new Error('Use YYYY-MM-DD.');
  const day = readDay(key);
  if (day === null) throw new Error('Choose a valid calendar date.');
  return day;
}

/** The instant of the key's UTC midnight. */
export const parseDateKey = (key: DateKey): number => dayNumber(key) * DAY_MS;

export const addDays = (key: DateKey, days: number): DateKey => dayKey(dayNumber(key) + days);

/** Whole days from the first key to the second; negative when the second is earlier. */
export const dayDifference = (from: DateKey, to: DateKey): number => dayNumber(to) - dayNumber(from);

/** The weekday of a day number, 0 = Sunday. */
const weekdayOf = (day: number): number => (((day + 4) % 7) + 7) % 7;

/** The seven keys of the week that holds the key, first day first. */
export function weekDates(key: DateKey, weekStart: WeekStart = 1): DateKey[] {
  const day = dayNumber(key);
  const first = day - ((weekdayOf(day) - weekStart + 7) % 7);
  return Array.from({ length: 7 }, (_, index) => dayKey(first + index));
}

/** The key of an instant's day in the device's own zone. */
export function dateKey(instant: number | Date): DateKey {
  const date = new Date(instant);
  return `${date.getFullYear()}-${pad(date.getMonth() + 1, 2)}-${pad(date.getDate(), 2)}`;
}

let clockLocale: string | undefined;
let clockFormatter: Intl.DateTimeFormat | undefined;

/** Sets the locale of 12-hour clock texts; English and no locale keep the built-in form. */
export function configureClockLocale(locale?: string): void {
  clockLocale = locale && !/^en\b/i.test(locale) ? locale : undefined;
  clockFormatter = undefined;
}

function localClockText(locale: string, hour: number, minute: number): string | undefined {
  try {
    clockFormatter ??= new Intl.DateTimeFormat(locale, {
      hour: 'numeric',
      minute: '2-digit',
      hourCycle: 'h12',
      timeZone: 'UTC',
    });
    return clockFormatter.format(Date.UTC(2000, 0, 1, hour, minute));
  } catch {
    // The built-in form serves where the engine refuses the locale.
    return undefined;
  }
}

/** The clock text of a minute of the day; other minutes wrap around midnight. */
export function formatMinute(minute: number, format: ClockFormat = '24h'): string {
  const ofDay = ((minute % 1440) + 1440) % 1440;
  const hour = Math.floor(ofDay / 60);
  const rest = ofDay % 60;
  if (format === '24h') return `${pad(hour, 2)}:${pad(rest, 2)}`;
  const local = clockLocale && localClockText(clockLocale, hour, rest);
  return local || `${hour % 12 || 12}:${pad(rest, 2)} ${hour < 12 ? 'AM' : 'PM'}`;
}
