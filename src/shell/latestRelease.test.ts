import { expect, it } from 'vitest';
import { fetchLatestRelease, parseSnooze, releaseToOffer } from './latestRelease';

const HOUR = 3_600_000;
const NOW = 1_800_000_000_000;
const release = {
  versionCode: 42,
  version: '1.4.2',
  url: 'https://example.com/app.apk',
  publishedAt: '2026-12-01T00:00:00.000Z',
};

it.each([
  [41, null, true],
  [42, null, false],
  [undefined, null, false],
  [41, { versionCode: 42, at: NOW - 23 * HOUR }, false],
  [41, { versionCode: 42, at: NOW - 25 * HOUR }, true],
  [41, { versionCode: 43, at: NOW }, true],
  [41, { versionCode: 42, at: NOW + HOUR }, true],
])('with version %s installed and the snooze %o offers it: %s', (installed, snooze, offered) => {
  expect(releaseToOffer(installed, release, snooze, NOW) !== null).toBe(offered);
});

it('takes only a whole release from the service', async () => {
  const answer = (body: unknown, status = 200) =>
    fetchLatestRelease('', async () => Response.json(body, { status }));
  expect(await answer(release)).toEqual(release);
  expect(
    await Promise.all([answer(release, 500), answer({ ...release, url: 'http://example.com' })]),
  ).toEqual([null, null]);
  expect(await fetchLatestRelease('', () => Promise.reject(new Error('offline')))).toBeNull();
});

it('reads a stored snooze or none', () => {
  expect(parseSnooze('{"versionCode":42,"at":5,"more":1}')).toEqual({ versionCode: 42, at: 5 });
  expect([parseSnooze(null), parseSnooze('{'), parseSnooze('{"versionCode":1.5,"at":5}')]).toEqual([
    null,
    null,
    null,
  ]);
});
