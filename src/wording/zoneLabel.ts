import { parseDateKey, zonedClock } from '@/core';
import { t } from '@/i18n';

const MINUTE = 60_000;

/** How far a zone is from UTC at an instant, such as "GMT+08:00"; Android's engine has no such format. */
export function zoneOffset(zone: string, instant: number): string {
  const { date, minute } = zonedClock(instant, zone);
  const offset = parseDateKey(date) / MINUTE + minute - Math.floor(instant / MINUTE);
  if (offset === 0) return 'GMT';
  const pad = (value: number) => String(value).padStart(2, '0');
  const size = Math.abs(offset);
  return `GMT${offset < 0 ? '-' : '+'}${pad(Math.floor(size / 60))}:${pad(size % 60)}`;
}

/** The place that a zone is named after. */
export const zoneCity = (zone: string): string => (zone.split('/').at(-1) ?? '').replaceAll('_', ' ');

/** A zone at an instant, such as "Shanghai GMT+08:00". */
export const zoneLabel = (zone: string, instant: number): string =>
  t('schedule.zone.label', { city: zoneCity(zone), offset: zoneOffset(zone, instant) });
