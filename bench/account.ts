/*
 * Fills the account that a browser page is signed in to with 3,000 customers and 500 count days,
 * by calling the service over HTTP. The page must already be signed in, because the cookie and
 * origin are taken from the headers of one of its own requests. The customers then go out one at a
 * time, and the days follow as a single sync batch under the epoch that the service reports.
 */
import { randomUUID } from 'node:crypto';
import type { Page } from 'playwright-core';
import { day } from '@/core/testItems';
import { SYNC_PROTOCOL_VERSION } from '@/data/schemas';

const CUSTOMERS = 3000;
const DAYS = 500;

const surnames = '张王李赵刘陈杨黄周吴';
const stages = ['list', 'invited', 'needs', 'cform-sent', 'met', 'closed'];

/** Sends a request to the service as the page's account. */
async function accountRequests(page: Page) {
  // The wait begins before the reload; otherwise the request with the header could pass unseen.
  const signedIn = page.waitForRequest((request) => 'x-wrenfold-cookie' in request.headers());
  await page.reload();
  const sent = await (await signedIn).allHeaders();
  const headers = {
    cookie: sent['x-wrenfold-cookie'] ?? '',
    origin: sent['x-wrenfold-origin'] ?? '',
    'content-type': 'application/json',
  };
  return async (path: string, body?: object): Promise<unknown> => {
    const reply = await fetch(new URL(`/api/v1${path}`, page.url()), {
      method: body ? 'POST' : 'GET',
      headers,
      body: body && JSON.stringify(body),
    });
    if (!reply.ok) throw new Error(`${path}: ${reply.status} ${await reply.text()}`);
    return reply.json();
  };
}

/** Gives the page's account many customers and count days. */
export async function fillAccount(page: Page): Promise<void> {
  const send = await accountRequests(page);
  for (let index = 0; index < CUSTOMERS; index++) {
    // Customer 3 is 赵王女士: 3 picks 赵, and 21 % 10 picks 王. Adding the index to an eight-digit base
    // keeps every phone number distinct and eleven digits long.
    const name = `${surnames[index % 10]}${surnames[(index * 7) % 10]}女士`;
    await send('/customers', { name, phone: `139${10_000_000 + index}`, stage: stages[index % 6] });
  }
  const { epoch } = Object(await send('/sync/status'));
  const operations = Array.from({ length: DAYS }, (_, index) => {
    // The pushed value has no `photoUri`; `mediaId` is set in its place.
    const { photoUri: _photo, ...value } = day({ id: randomUUID(), title: `纪念日 ${index}` });
    return {
      operationId: randomUUID(),
      entityId: value.id,
      kind: 'day',
      action: 'upsert',
      entity: { kind: 'day', value: { ...value, mediaId: null } },
      baseRevision: 0,
      predecessorId: null,
      deviceSequence: index + 1,
      clientModifiedAt: new Date().toISOString(),
    };
  });
  const batches = [{ batchId: randomUUID(), operations }];
  await send('/sync/push', {
    protocolVersion: SYNC_PROTOCOL_VERSION,
    epoch,
    deviceId: randomUUID(),
    batches,
  });
}
