/** Zones that the engine has accepted: asking again takes a formatter each time. */
const acceptedZones = new Set<string>();

/** Whether the engine knows a time zone by this name. */
export function isKnownZone(zone: unknown): zone is string {
  if (typeof zone !== 'string' || zone === '') return false;
  if (acceptedZones.has(zone)) return true;
  try {
    new Intl.DateTimeFormat('en-US', { timeZone: zone }).format();
  } catch {
    return false;
  }
  acceptedZones.add(zone);
  return true;
}
