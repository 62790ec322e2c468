import { afterAll, expect, it } from 'vitest';
import type { AccountSnapshot } from './AccountController';
import { accountController } from './account';
import { accountRequestAccess, configureAccountAccess } from './accountAccess';
import { createServiceRequest } from './serviceRequest';
import { testAccount } from './testAccount';

let generation = 1;
const view = (): AccountSnapshot => ({
  ...accountController.getSnapshot(),
  account: testAccount(),
  generation,
});
configureAccountAccess(
  view,
  async () => ({ headers: { Cookie: 'session=1' } }),
  () => undefined,
);
afterAll(() =>
  configureAccountAccess(
    accountController.getSnapshot,
    async () => ({}),
    () => undefined,
  ),
);

it('sends the session and hands out what the service says, refusals too', async () => {
  const sent: RequestInit[] = [];
  const request = createServiceRequest(async (_, options) => {
    sent.push(options);
    return Response.json({ code: 'INVALID_INPUT' }, { status: 400 });
  });
  const reply = await request(await accountRequestAccess(), { method: 'POST', path: '/customers', body: {} });
  expect(reply).toEqual({ ok: false, status: 400, body: { code: 'INVALID_INPUT' } });
  expect(sent[0]?.headers).toEqual({ Cookie: 'session=1', 'Content-Type': 'application/json' });
});

it('drops a reply to somebody who has signed out since, also while its body is read', async () => {
  const request = createServiceRequest(async () =>
    Object.assign(new Response(), {
      json: async () => {
        generation++;
        return { customers: [] };
      },
    }),
  );
  const access = await accountRequestAccess();
  await expect(request(access, { method: 'GET', path: '/customers' })).rejects.toThrow('ACCOUNT_CHANGED');
});

it('never sends what an id would lead to another address', async () => {
  const sent: string[] = [];
  const request = createServiceRequest(async (url) => {
    sent.push(url);
    return Response.json({});
  });
  const access = await accountRequestAccess();
  for (const path of ['/customers/..', '/customers/./photo', '/team/members/..?tz=Asia%2FShanghai']) {
    expect(await request(access, { method: 'DELETE', path })).toMatchObject({ ok: false, status: 404 });
  }
  expect(sent).toEqual([]);
  expect(await request(access, { method: 'GET', path: '/customers/a..b?q=..' })).toMatchObject({ ok: true });
});
