/*
 * Tests the memory store against a small in-memory service that records requests and can fail or
 * hold back its replies. The cases cover shared loading, failures after a good load, a deletion
 * that overtakes a load, and a change of user.
 */
import { expect, it } from 'vitest';
import type { AssistantMemoryState } from '@/data/schemas';
import type { ServiceReply } from '@/session';
import { later } from '@/session/testAccount';
import { refusal, testAssistantAccount } from '@/testing/assistant/testAssistantAccount';
import { createAssistantClient } from '../service/assistantClient';
import { createAssistantMemory } from './assistantMemory';

const item = {
  id: 'a',
  text: '喜欢早上',
  createdAt: '2026-01-05T01:00:00.000Z',
  updatedAt: '2026-01-05T01:00:00.000Z',
};

/**
 * Builds a fresh store, account and service for a test. Tests steer the service by assigning to
 * `state`, `fault` or `gate`.
 */
function opened() {
  const requests: string[] = [];
  const service: { state: AssistantMemoryState; fault: Partial<ServiceReply> | null; gate: Promise<void> } = {
    state: { enabled: true, items: [item] },
    fault: null,
    gate: Promise.resolve(),
  };
  const user = testAssistantAccount(async ({ method, path }) => {
    requests.push(`${method} ${path.slice('/assistant/b2/'.length)}`);
    // A fault answers before the state is touched, so a refused DELETE removes nothing.
    if (service.fault) return service.fault;
    if (method === 'DELETE') service.state = { ...service.state, items: [] };
    // The body is picked before waiting at the gate. A held GET thus answers with the state from
    // when it was asked, even if a DELETE has emptied the list since.
    const body = service.state;
    if (method === 'GET') await service.gate;
    return { body };
  });
  const store = createAssistantMemory(user.account, createAssistantClient(user.account));
  return { store, user, service, requests };
}

it('loads once for all who ask, and keeps what it has when a later load fails', async () => {
  const { store, service, requests } = opened();
  // The second call starts while the first is under way and joins it, hence a single GET.
  await Promise.all([store.refreshMemory(), store.refreshMemory()]);
  expect(requests).toEqual(['GET memory']);
  service.fault = refusal('AI_MEMORY_UNAVAILABLE');
  await store.refreshMemory();
  expect(store.snapshot()).toEqual({ ownerId: 'u1', status: 'ready', value: service.state });
  await expect(store.deleteMemory('a')).rejects.toMatchObject({ code: 'AI_MEMORY_UNAVAILABLE' });
  expect(store.snapshot().value?.items).toEqual([item]);
});

it('never shows again what was deleted while it loaded', async () => {
  const { store, service } = opened();
  const gate = later<void>();
  service.gate = gate.promise;
  // Left unawaited on purpose: the load hangs at the gate while the deletion runs to its end.
  const loading = store.refreshMemory();
  await store.deleteMemory('a');
  gate.resolve();
  await loading;
  expect(store.snapshot()).toMatchObject({ status: 'ready', value: { items: [] } });
});

it('shows one user nothing of another', async () => {
  const { store, user } = opened();
  await store.refreshMemory();
  user.signIn('u2');
  expect(store.snapshot()).toEqual({ ownerId: 'u2', status: 'idle', value: null });
  // Two reads without a change must give the same object, or a reader comparing by identity would
  // see a change each time.
  expect(store.snapshot()).toBe(store.snapshot());
});
