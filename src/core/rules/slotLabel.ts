import { formatMinute } from '../clock/dateKeys';
import { calendarText } from '../texts/calendarText';
import type { ClockFormat, Timing } from '../types';

/** A time slot as "09:00–10:00", or only its start. */
export function slotLabel(
  { startMinute, duration }: Timing,
  clockFormat: ClockFormat = '24h',
  startOnly = false,
): string {
  const start = formatMinute(startMinute, clockFormat);
  if (startOnly) return start;
  const end = formatMinute((startMinute + duration) % 1440, clockFormat);
  const days = Math.floor((startMinute + duration) / 1440);
  return days >= 1
    ? calendarText('core.slot.rangeLater', { start, end, days })
    : calendarText('core.slot.range', { start, end });
}
