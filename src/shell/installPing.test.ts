import { expect, it } from 'vitest';
import { installPingSchema } from '@/data/schemas';
import { type InstallPingBody, pingInstallOnce } from './installPing';

const ID = '0f8fad5b-d9cb-469f-a165-70867728950e';

const device = (stored: string | null) => {
  const sent: InstallPingBody[] = [];
  const state = { stored, day: '2026-12-01', answer: true };
  const ping = () =>
    pingInstallOnce({
      read: async () => state.stored,
      write: async (text) => {
        state.stored = text;
      },
      newId: () => ID,
      today: () => state.day,
      platform: 'android',
      appVersion: '1.0.0',
      channel: 'release',
      send: async (body) => {
        sent.push(installPingSchema.parse(body));
        return state.answer;
      },
    });
  return { state, sent, ping };
};

it('pings once a day, under one id, and again when it was refused', async () => {
  const { state, sent, ping } = device(null);
  state.answer = false;
  expect(await ping()).toBe(false);
  expect(state.stored).toBe(JSON.stringify({ id: ID }));
  state.answer = true;
  expect([await ping(), await ping()]).toEqual([true, false]);
  state.day = '2026-12-02';
  expect(await ping()).toBe(true);
  expect(sent.map(({ installId }) => installId)).toEqual([ID, ID, ID]);
});

it.each(['{', '{"id":"short"}', '[1]', `{"id":7}`])('makes a new id for the record %s', async (stored) => {
  const { state, ping } = device(stored);
  await ping();
  expect(JSON.parse(state.stored ?? '')).toEqual({ id: ID, lastDay: '2026-12-01' });
});
