import { appVersion } from '@/platform/appInfo';
import { randomUUID } from '@/platform/identity';
import { getItem, setItem } from '@/platform/keyValue';
import { apiBaseUrl } from '@/session';
import { type InstallPingBody, pingInstallOnce } from './installPing';

const KEY = 'wrenfold.install.v1';
const TIMEOUT_MS = 10_000;

async function send(body: InstallPingBody): Promise<boolean> {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), TIMEOUT_MS);
  try {
    const response = await fetch(`${apiBaseUrl}/installs/ping`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
      credentials: 'omit',
      signal: abort.signal,
    });
    return response.ok;
  } finally {
    clearTimeout(timer);
  }
}

/** The daily ping with the app's own store, clock and network; never fails. */
export const pingInstall = (): Promise<boolean> =>
  pingInstallOnce({
    read: () => getItem(KEY),
    write: (text) => setItem(KEY, text),
    newId: randomUUID,
    today: () => new Date().toISOString().slice(0, 10),
    platform: 'android',
    appVersion: (appVersion() || '0.0.0').slice(0, 32),
    channel: 'release',
    send,
  }).catch(() => false);
