import type { ClockReading } from '../types';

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

/** The wall clock of an instant in a zone, as the platform knows it. Asking takes long. */
export function platformReading(instant: number, zone: string): ClockReading {
  const parts: Partial<Record<Intl.DateTimeFormatPartTypes, string>> = {};
  for (const { type, value } of clockOf(zone).formatToParts(instant)) parts[type] = value;
  const year = (parts.year ?? '').padStart(4, '0');
  return {
    date: `${year}-${parts.month}-${parts.day}`,
    // Some engines print midnight as 24.
    minute: (Number(parts.hour) % 24) * 60 + Number(parts.minute),
  };
}
