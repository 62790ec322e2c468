import { expect, it } from 'vitest';
import { createSessionClient } from './sessionClient';

it('keeps every cookie of a reply, also those that come from between the phone and the service', async () => {
  const stored = new Map<string, string>();
  const cookies = [
    'route=a1; Expires=Thu, 24 Dec 2026 10:00:00 GMT; Path=/',
    'session=t0k=n; HttpOnly',
    'lang=zh',
  ];
  const client = createSessionClient({
    baseUrl: 'https://service',
    storage: { getItem: (key) => stored.get(key) ?? null, setItem: (key, value) => stored.set(key, value) },
    signal: new AbortController().signal,
    request: async () => new Response('{}', { headers: { 'set-cookie': cookies.join(', ') } }),
  });
  await client.post('/phone/sign-in', {});
  expect(client.cookie()).toBe('route=a1; session=t0k=n; lang=zh');
});
