import { randomUUID } from 'node:crypto';
import { setImmediate } from 'node:timers/promises';
import { createConversation } from '@/assistant/conversation/conversationStore';
import { createExecutions } from '@/assistant/execution/executions';
import type { AssistantAccount } from '@/assistant/service/assistantAccount';
import { createAssistantClient } from '@/assistant/service/assistantClient';
import { createLongTexts } from '@/data';
import { openDatabaseFile } from '@/platform/sqlite.node';
import { AccountChangedError, type AccountSnapshot, type ServiceReply } from '@/session';
import { testAccount } from '@/session/testAccount';
import { createPublished, createQueue } from '@/state';
import { TestDevice, type TestUser } from '../sync/TestDevice';

const never = (): Promise<never> => new Promise(() => undefined);

const surroundings = {
  zone: 'Asia/Shanghai',
  timeFormat: '24h' as const,
  recordLanding: () => undefined,
  clearLanding: () => undefined,
};

const nobody: AccountSnapshot = {
  account: null,
  ready: true,
  status: 'guest',
  error: '',
  generation: 0,
  pendingSetupUserId: null,
};

/** A phone with the assistant's chat open, which may be killed, or lose the network, between any two steps. */
export class AssistantDevice extends TestDevice {
  private readonly textsDatabase = openDatabaseFile(':memory:');
  private readonly snapshot = createPublished(nobody);
  now: () => number = Date.now;
  chat = this.openChat();

  override signIn(user: TestUser | null): void {
    super.signIn(user);
    const account = user && testAccount(user.userId);
    this.snapshot.set({ ...nobody, account, generation: this.generation });
  }

  override async restart(): Promise<void> {
    this.chat.kill();
    await super.restart();
    this.chat = this.openChat();
  }

  /** Leaves the chat and opens it again. */
  reopenChat(): void {
    this.chat.close();
    this.chat = this.openChat();
  }

  private get account(): AssistantAccount {
    const { snapshot } = this.snapshot;
    const isSame = ({ generation }: AccountSnapshot): boolean => generation === snapshot().generation;
    return {
      current: snapshot,
      isSame,
      subscribe: this.snapshot.subscribe,
      access: async () => ({ captured: snapshot(), requestOptions: {} }),
      request: async ({ captured }, request): Promise<ServiceReply> => {
        const fault = this.fault(request.path);
        await setImmediate();
        request.signal?.throwIfAborted();
        if (!this.user || fault === 'offline') throw new TypeError('Network request failed');
        const path = `/api/v1${request.path}`;
        const headers = { ...this.user.headers, ...request.headers };
        const { status, body } = await this.service.request({ ...request, path, headers });
        const reply = { ok: status < 300, status, body };
        this.onReply(request, reply);
        if (fault === 'lost reply') throw new TypeError('Network request failed');
        await setImmediate();
        if (!isSame(captured)) throw new AccountChangedError();
        request.signal?.throwIfAborted();
        return reply;
      },
    };
  }

  private openChat() {
    let alive = true;
    /** Work that outlives its app must not go on: it waits for ever. */
    const lives =
      <Arguments extends unknown[], R>(work: (...values: Arguments) => Promise<R>) =>
      (...values: Arguments): Promise<R> =>
        alive ? work(...values).then((result) => (alive ? result : never())) : never();
    const { textsDatabase, repository } = this;
    const texts = createLongTexts({
      open: async () => ({
        exec: lives((sql) => textsDatabase.exec(sql)),
        run: lives((sql, values) => textsDatabase.run(sql, values)),
        all: lives((sql, values) => textsDatabase.all(sql, values)),
      }),
      queue: createQueue(),
    });
    const account = { ...this.account, request: lives(this.account.request) };
    const client = createAssistantClient(
      account,
      lives(async () => void (await setImmediate())),
    );
    const dependencies = { account, client, repository, texts, now: () => this.now(), newId: randomUUID };
    const store = createConversation(surroundings, {
      ...dependencies,
      executeChanges: createExecutions(dependencies),
      customersChanged: () => undefined,
    });
    const close = store.start();
    return {
      ...store,
      close,
      kill: (): void => {
        alive = false;
        close();
      },
    };
  }
}
