import { randomUUID } from 'node:crypto';
import { setImmediate } from 'node:timers/promises';
import { createConversation } from '@/assistant/conversation/conversationStore';
import { createExecutions } from '@/assistant/execution/executions';
import { createAssistantClient } from '@/assistant/service/assistantClient';
import { createLongTexts } from '@/data';
import { openDatabaseFile } from '@/platform/sqlite.node';
import { createQueue } from '@/state';
import { startLife } from '../sync/appLife';
import { TestDevice, type TestUser } from '../sync/TestDevice';
import { testAssistantAccount } from './testAssistantAccount';

const surroundings = {
  zone: 'Asia/Shanghai',
  timeFormat: '24h' as const,
  recordLanding: () => undefined,
  clearLanding: () => undefined,
  giveBack: () => undefined,
};

/** A phone with the assistant's chat open, which may be killed, or lose the network, between any two steps. */
export class AssistantDevice extends TestDevice {
  private readonly textsDatabase = openDatabaseFile(':memory:');
  private readonly signedIn = testAssistantAccount(async (request) => {
    await setImmediate();
    const reply = await this.request(request);
    await setImmediate();
    return reply;
  }, null);
  now: () => number = Date.now;
  chat = this.openChat();

  override signIn(user: TestUser | null): void {
    super.signIn(user);
    this.signedIn.signIn(user?.userId ?? null);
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

  private openChat() {
    const { lives, opened, end } = startLife();
    const { repository } = this;
    const texts = createLongTexts({ open: async () => opened(this.textsDatabase), queue: createQueue() });
    const account = { ...this.signedIn.account, request: lives(this.signedIn.account.request) };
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
        end();
        close();
      },
    };
  }
}
