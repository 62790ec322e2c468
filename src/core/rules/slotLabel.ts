import { DAY_MINUTES, formatMinute } from '../clock/dateKeys';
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
  const end = formatMinute((startMinute + duration) % DAY_MINUTES, clockFormat);
  const days = Math.floor((startMinute + duration) / DAY_MINUTES);
  return days >= 1
    ? calendarText('core.slot.rangeLater', { start, end, days })
    : calendarText('core.slot.range', { start, end });
}
