import type { AssistantAccount } from '@/assistant/service/assistantAccount';
import { AccountChangedError, type AccountSnapshot, type ServiceReply, type ServiceRequest } from '@/session';
import { testAccount } from '@/session/testAccount';
import { createPublished } from '@/state';

type Answer = (request: ServiceRequest) => Partial<ServiceReply> | Promise<Partial<ServiceReply>>;

/** An account for tests, whose requests go to `answer`. */
export function testAssistantAccount(answer: Answer, userId: string | null = 'u1') {
  const snapshotOf = (id: string | null, generation: number): AccountSnapshot => ({
    account: id === null ? null : testAccount(id),
    ready: true,
    status: id === null ? 'guest' : 'ready',
    error: '',
    generation,
    pendingSetupUserId: null,
  });
  const published = createPublished(snapshotOf(userId, 0));
  const current = published.snapshot;
  const isSame = (captured: AccountSnapshot): boolean =>
    captured.generation === current().generation && captured.account?.user.id === current().account?.user.id;
  const account: AssistantAccount = {
    current,
    isSame,
    subscribe: published.subscribe,
    access: async () => {
      if (!current().account) throw Object.assign(new Error('请先登录。'), { code: 'AUTH_REQUIRED' });
      return { captured: current(), requestOptions: {} };
    },
    request: async ({ captured }, request) => {
      const reply = await answer(request);
      request.signal?.throwIfAborted();
      if (!isSame(captured)) throw new AccountChangedError();
      return { ok: true, status: 200, body: undefined, ...reply };
    },
  };
  return {
    account,
    signIn: (id: string | null) => published.set(snapshotOf(id, current().generation + 1)),
  };
}

export const refusal = (code?: string, status = 409, more: object = {}): ServiceReply => ({
  ok: false,
  status,
  body: code && { code, ...more },
});
