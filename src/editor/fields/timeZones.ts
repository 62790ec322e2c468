import { rawTimeZones } from '@vvo/tzdb';
import { parseDateKey, zonedClock } from '@/core';
import { t } from '@/i18n';

/** A zone with its cities, and all names that mean the same clock. */
export interface TimeZoneRecord {
  name: string;
  alternativeName: string;
  group: string[];
  continentCode: string;
  continentName: string;
  countryName: string;
  countryCode: string;
  mainCities: string[];
  rawOffsetInMinutes: number;
  abbreviation: string;
  rawFormat: string;
}

export const COMMON_TIME_ZONES = [
  'America/Los_Angeles',
  'America/Denver',
  'America/Chicago',
  'America/New_York',
  'America/Toronto',
  'America/Vancouver',
  'America/Phoenix',
  'Pacific/Honolulu',
  'Europe/London',
  'Europe/Paris',
  'Asia/Tokyo',
  'Asia/Shanghai',
  'Asia/Hong_Kong',
  'Asia/Singapore',
  'Australia/Sydney',
] as const;

const universalTime = (): TimeZoneRecord => ({
  name: 'UTC',
  alternativeName: 'Coordinated Universal Time',
  group: ['UTC', 'Etc/UTC', 'Etc/GMT', 'GMT'],
  continentCode: 'AN',
  continentName: 'Global',
  countryName: t('timezone.worldwide'),
  countryCode: '001',
  mainCities: ['UTC'],
  rawOffsetInMinutes: 0,
  abbreviation: 'UTC',
  rawFormat: '+00:00 Coordinated Universal Time',
});

let list: readonly TimeZoneRecord[] | undefined;

/** The world's zones, by their distance from UTC without daylight saving time. */
export const timeZones = (): readonly TimeZoneRecord[] => {
  list ??= [universalTime(), ...rawTimeZones];
  return list;
};

const MINUTE_MS = 60_000;

/**
 * How many minutes a zone is ahead of UTC just now; undefined where the phone doesn't know it. Each zone takes a
 * formatter, which is slow to make: ask only for those in sight.
 */
export function currentOffset(zone: string): number | undefined {
  const now = Math.floor(Date.now() / MINUTE_MS);
  try {
    const { date, minute } = zonedClock(now * MINUTE_MS, zone);
    return parseDateKey(date) / MINUTE_MS + minute - now;
  } catch {
    return undefined;
  }
}

export const normalizedTimeZoneSearch = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('_', ' ')
    .toLocaleLowerCase()
    .trim();

export const timeZoneFor = (zone: string): TimeZoneRecord | undefined =>
  timeZones().find(({ name, group }) => name === zone || group.includes(zone));

const searchedTexts = new WeakMap<TimeZoneRecord, string>();

function searchedText(zone: TimeZoneRecord): string {
  const known = searchedTexts.get(zone);
  if (known !== undefined) return known;
  const { name, alternativeName, countryName, countryCode, abbreviation, mainCities, group } = zone;
  const words = [name, alternativeName, countryName, countryCode, abbreviation, ...mainCities, ...group];
  const text = normalizedTimeZoneSearch(words.join(' '));
  searchedTexts.set(zone, text);
  return text;
}

export function searchTimeZones(query: string): TimeZoneRecord[] {
  const wanted = normalizedTimeZoneSearch(query);
  return wanted === '' ? [] : timeZones().filter((zone) => searchedText(zone).includes(wanted));
}

const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** The distance from UTC as "GMT+05:30". */
export function timeZoneOffsetLabel(offset: number): string {
  const minutes = Math.abs(offset);
  return `GMT${offset < 0 ? '-' : '+'}${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`;
}

const readableName = (zone: string): string => zone.replaceAll('_', ' ');

export function timeZoneLabel(zone: string): string {
  const record = timeZoneFor(zone);
  if (!record) return readableName(zone);
  return t('timezone.label', {
    city: record.mainCities[0] ?? readableName(record.name),
    country: record.countryName,
  });
}

export interface TimeZoneSection {
  kind: 'device' | 'recent' | 'common';
  zones: TimeZoneRecord[];
}

/** The zones offered before anything is searched for, each in the first section that has it. */
export function timeZoneSections(
  deviceZone: string,
  recentZones: readonly string[],
  value: string,
): TimeZoneSection[] {
  const listed = new Set<string>();
  const section = (kind: TimeZoneSection['kind'], names: readonly string[]): TimeZoneSection => ({
    kind,
    zones: names.flatMap((name) => {
      const zone = timeZoneFor(name);
      if (!zone || listed.has(zone.name)) return [];
      listed.add(zone.name);
      return [zone];
    }),
  });
  return [
    section('device', [deviceZone]),
    section('recent', recentZones),
    section('common', [value, ...COMMON_TIME_ZONES]),
  ].filter(({ zones }) => zones.length > 0);
}

const MOST_RECENT = 5;

export const withRecentZone = (recentZones: readonly string[], chosen: string): string[] =>
  [chosen, ...recentZones.filter((zone) => zone !== chosen)].slice(0, MOST_RECENT);
