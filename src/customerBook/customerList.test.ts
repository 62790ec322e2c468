import { expect, it } from 'vitest';
import type { Account, CustomerSummary } from '@/data/schemas';
import { later, testAccount } from '@/session/testAccount';
import { createPublished } from '@/state';
import { createCustomerList } from './customerList';

const named = (name: string): CustomerSummary => ({
  id: name,
  name,
  stage: 'list',
  region: '',
  lastContactAt: null,
  createdAt: '2026-12-23T08:00:00.000Z',
  latestNote: '',
});

function open() {
  const loads: ReturnType<typeof later<CustomerSummary[]>>[] = [];
  const version = createPublished(0);
  const account = createPublished<{ account: Account | null; generation: number }>({
    account: testAccount('u1'),
    generation: 0,
  });
  let time = 0;
  const list = createCustomerList({
    version,
    account,
    now: () => time,
    load: () => {
      const load = later<CustomerSummary[]>();
      loads.push(load);
      return load.promise;
    },
  });
  const answer = async (load: number, ...names: string[]) => {
    loads[load]?.resolve(names.map(named));
    await Promise.resolve();
    await Promise.resolve();
  };
  const shown = () => list.snapshot().data?.map(({ name }) => name);
  return { list, loads, version, account, answer, shown, wait: (ms: number) => (time += ms) };
}

it('is loaded once for all who show it, and again when the book has changed', async () => {
  const { list, loads, version, answer, shown } = open();
  const leave = list.subscribe(() => undefined);
  list.subscribe(() => undefined);
  await answer(0, '张阿姨');
  leave();
  list.subscribe(() => undefined);
  expect([loads.length, shown()]).toEqual([1, ['张阿姨']]);
  version.set(1);
  version.set(2);
  expect(list.snapshot()).toMatchObject({ status: 'loading', data: [{ name: '张阿姨' }] });
  await answer(2, '李姐');
  // Asked for before the last change.
  await answer(1, '张阿姨');
  expect([loads.length, shown()]).toEqual([3, ['李姐']]);
});

it('shows nobody the customers of another account', async () => {
  const { list, account, answer, shown } = open();
  list.subscribe(() => undefined);
  account.set({ account: null, generation: 1 });
  await answer(0, '张阿姨');
  expect(shown()).toBeUndefined();
  account.set({ account: testAccount('u2'), generation: 1 });
  await answer(1, '李姐');
  expect(shown()).toEqual(['李姐']);
  account.set({ account: testAccount('u3'), generation: 2 });
  expect(shown()).toBeUndefined();
});

it('looks again when a screen comes into view, unless it has just done so', async () => {
  const { list, loads, answer, wait } = open();
  list.subscribe(() => undefined);
  list.refresh();
  await answer(0);
  list.refresh();
  expect(loads).toHaveLength(1);
  wait(60_000);
  list.refresh();
  loads[1]?.reject(new Error('offline'));
  await new Promise(setImmediate);
  expect(list.snapshot()).toMatchObject({
    status: 'error',
    data: [],
    error: '网络连接失败，请检查网络后重试。',
  });
  list.refresh();
  expect(loads).toHaveLength(3);
});
