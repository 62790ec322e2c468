import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { openServiceDatabase } from './database';
import { openInvite } from './invites';
import { beginSession, endSession, sessionToken, sessionUser } from './sessions';
import { startTestService, type TestService } from './testService';

let service: TestService;

beforeEach(async () => {
  service = await startTestService();
  writeFileSync(join(service.folder, '..', 'outside.txt'), 'secret');
});
afterEach(async () => {
  rmSync(join(service.folder, '..', 'outside.txt'));
  await service.stop();
});

const post = (path: string, body: string) => fetch(service.address + path, { method: 'POST', body });

const ping = {
  installId: '0f8fad5b-d9cb-469f-a165-70867728950e',
  platform: 'android',
  appVersion: '1.0.0',
  channel: 'release',
};

it('counts an installation once, with its newest version', async () => {
  for (const appVersion of ['1.0.0', '1.1.0']) {
    expect((await post('/api/v1/installs/ping', JSON.stringify({ ...ping, appVersion }))).status).toBe(204);
  }
  expect(service.database.all('SELECT install_id, app_version FROM installs')).toEqual([
    { install_id: ping.installId, app_version: '1.1.0' },
  ]);
});

it.each([
  ['{"installId"', 400, 'INVALID_JSON'],
  [JSON.stringify({ ...ping, extra: 1 }), 400, 'INVALID_INPUT'],
])('refuses the body %s', async (body, status, code) => {
  const response = await post('/api/v1/installs/ping', body);
  expect([response.status, await response.json()]).toEqual([status, { code }]);
});

it('offers the latest release', async () => {
  expect((await fetch(`${service.address}/api/v1/app/latest`)).status).toBe(404);
  for (const code of [1, 3, 2]) {
    service.database.run(
      'INSERT INTO releases (version_code, version, url, published_at) VALUES (?, ?, ?, ?)',
      code,
      `1.${code}`,
      'https://example.com/app.apk',
      '2026-12-01T00:00:00.000Z',
    );
  }
  expect(await (await fetch(`${service.address}/api/v1/app/latest`)).json()).toEqual({
    versionCode: 3,
    version: '1.3',
    url: 'https://example.com/app.apk',
    publishedAt: '2026-12-01T00:00:00.000Z',
  });
});

it('serves the app under each of its addresses and nothing outside the build', async () => {
  const statuses = ['/schedule', '//', '/missing.js', '/..%2foutside.txt', '/api/v1/nothing'].map(
    async (path) => (await fetch(service.address + path)).status,
  );
  expect(await Promise.all(statuses)).toEqual([200, 200, 404, 404, 404]);
});

it('keeps sessions by the hash of their token, until they end', () => {
  const { database } = service;
  const now = new Date('2026-12-01T00:00:00Z');
  database.run('INSERT INTO users (id, name, created_at) VALUES (?, ?, ?)', 'user', '雨', now.toISOString());
  const token = sessionToken(`other=1; ${beginSession(database, 'user', now)}`) ?? '';
  expect(JSON.stringify(database.all('SELECT * FROM sessions'))).not.toContain(token);
  expect(sessionUser(database, token, now)).toBe('user');
  expect(sessionUser(database, token, new Date('2027-12-01T00:00:00Z'))).toBeUndefined();
  endSession(database, token);
  expect(sessionUser(database, token, now)).toBeUndefined();
});

it('keeps its data and its open invite for the next start, and never touches a file that is not its own', () => {
  const now = new Date();
  const code = openInvite(service.database, now);
  const again = openServiceDatabase(join(service.folder, 'service.db'));
  expect(openInvite(again, now)).toBe(code);
  again.close();
  const foreign = join(service.folder, 'notes.txt');
  writeFileSync(foreign, 'These are my notes. '.repeat(100));
  expect(() => openServiceDatabase(foreign)).toThrow();
});
