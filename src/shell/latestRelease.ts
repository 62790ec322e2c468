import { type AppRelease, appReleaseSchema } from '@/data/schemas';

/** The least time between the start of one check and a check on returning to the app. */
export const CHECK_INTERVAL_MS = 3_600_000;

/** How long a release that the user put off stays hidden. */
export const SNOOZE_MS = 86_400_000;

const TIMEOUT_MS = 10_000;

export interface UpdateSnooze {
  versionCode: number;
  at: number;
}

/** The latest release on offer, or null when there is none or the service can't be asked. */
export async function fetchLatestRelease(
  apiBase: string,
  request: typeof fetch = fetch,
): Promise<AppRelease | null> {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), TIMEOUT_MS);
  try {
    const response = await request(`${apiBase}/app/latest`, {
      headers: { accept: 'application/json' },
      credentials: 'omit',
      signal: abort.signal,
    });
    return response.ok ? appReleaseSchema.parse(await response.json()) : null;
  } catch {
    // Nothing is offered now; the next check asks again.
    return null;
  } finally {
    clearTimeout(timer);
  }
}

export function parseSnooze(stored: string | null | undefined): UpdateSnooze | null {
  try {
    const value: unknown = JSON.parse(stored ?? 'null');
    if (typeof value !== 'object' || value === null || !('versionCode' in value) || !('at' in value))
      return null;
    const { versionCode, at } = value;
    return typeof versionCode === 'number' &&
      Number.isInteger(versionCode) &&
      typeof at === 'number' &&
      Number.isFinite(at)
      ? { versionCode, at }
      : null;
  } catch {
    return null;
  }
}

/** The release when it is newer than the installed one and was not put off within the last day. */
export function releaseToOffer(
  installedCode: number | null | undefined,
  release: AppRelease | null,
  snooze: UpdateSnooze | null,
  now: number,
): AppRelease | null {
  if (!installedCode || !release || release.versionCode <= installedCode) return null;
  const putOffFor = snooze?.versionCode === release.versionCode ? now - snooze.at : -1;
  return putOffFor >= 0 && putOffFor < SNOOZE_MS ? null : release;
}
