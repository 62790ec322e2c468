import type { ScheduleItem } from '@/core';
import { customersChanged } from '@/customerBook';
import { type LocalRepository, type LongTexts, localRepository, longTexts, syncUUID } from '@/data';
import { t } from '@/i18n';
import type { Preferences } from '@/preferences';
import { AccountChangedError, withRequestDeadline } from '@/session';
import { readB2Execution } from '../execution/executionJournal';
import { type ExecutionOutcome, type ExecutionRequest, executeB2Changes } from '../execution/executions';
import { type AssistantAccount, assistantAccount } from '../service/assistantAccount';
import { type AssistantClient, assistantClient } from '../service/assistantClient';
import { pendingTurn } from './conversationState';
import { createMessageRuns } from './messageRuns';
import { OpenChat } from './OpenChat';
import { createProposalWork } from './proposalWork';
import { readSavedChat } from './savedChat';
import { conversationKey, requestKey } from './storedConversation';

const DELETION_DEADLINE_MS = 45_000;

/** What the chat takes from the screens around it. */
export interface ConversationSurroundings extends Pick<Preferences, 'zone' | 'timeFormat'> {
  /** Lands changed items in the schedule. */
  recordLanding(before: readonly ScheduleItem[], after: readonly ScheduleItem[]): void;
  clearLanding(): void;
  /** Takes the text of a message that can't be answered any more as it is. */
  giveBack(text: string): void;
}

export interface ConversationDependencies {
  account: AssistantAccount;
  client: AssistantClient;
  executeChanges(request: ExecutionRequest): Promise<ExecutionOutcome>;
  repository: Pick<LocalRepository, 'read'>;
  texts: LongTexts;
  customersChanged(): void;
  now(): number;
  newId(): string;
}

const onThisDevice: ConversationDependencies = {
  account: assistantAccount,
  client: assistantClient,
  executeChanges: executeB2Changes,
  repository: localRepository,
  texts: longTexts,
  customersChanged,
  now: Date.now,
  newId: syncUUID,
};

/** The conversation with the assistant for as long as the chat is open. */
export function createConversation(first: ConversationSurroundings, dependencies = onThisDevice) {
  const { account, texts, now } = dependencies;
  let surroundings = first;
  const chat = new OpenChat({ ...dependencies, giveBack: (text) => surroundings.giveBack(text) });
  const runs = createMessageRuns(chat, {
    ...dependencies,
    preferences: () => surroundings,
  });
  const { catchUp, ...work } = createProposalWork(chat, {
    ...dependencies,
    zone: () => surroundings.zone,
    recordLanding: (before, after) => surroundings.recordLanding(before, after),
  });

  /** Takes up what the chat left on the device, and sends a message without a reply again. */
  const restore = async (): Promise<void> => {
    chat.reset();
    const { life, userId } = chat;
    const isCurrent = (): boolean => chat.life === life;
    try {
      const [{ conversation, message, givenUp }, journal] = await Promise.all([
        readSavedChat(texts, userId, now()),
        userId === undefined ? null : readB2Execution(texts, userId),
      ]);
      if (!isCurrent()) return;
      if (conversation) chat.dispatch({ type: 'restore', conversation });
      chat.setPendingExecution(journal !== null);
      chat.holdMessage(message);
      if (givenUp) chat.takeBack(givenUp);
      if (message && journal) {
        chat.dispatch(
          { type: 'send', pending: pendingTurn(message) },
          { type: 'fail', message: t('ask.resume.checkConfirmation') },
        );
      }
    } catch {
      if (!isCurrent()) return;
      chat.setPendingExecution(true);
      chat.dispatch({ type: 'fail', message: t('ask.resume.unreadable') });
    }
    if (!isCurrent()) return;
    chat.isReady = true;
    runs.retry().catch(() => undefined); // the state tells of it
    catchUp().catch(() => undefined); // it is not kept, and the next time is as good
  };

  /** Nothing of a user stays in sight of the next one. */
  const followAccount = (): void => {
    if (account.isSame(chat.owner)) return;
    const { userId } = chat;
    if (userId !== account.current().account?.user.id) {
      surroundings.clearLanding();
      for (const key of [conversationKey(userId), requestKey(userId)]) {
        texts.removeItem(key).catch(() => undefined); // it is never shown to another user
      }
    }
    void restore();
  };

  /** Has the service forget a conversation, also one that it doesn't know. */
  const deleteConversation = async (id: string): Promise<void> => {
    const access = await account.access();
    const path = `/assistant/b2/conversations/${encodeURIComponent(id)}`;
    const reply = await withRequestDeadline(
      (signal) => account.request(access, { method: 'DELETE', path, signal }),
      DELETION_DEADLINE_MS,
    ).catch((error: unknown) => {
      const isChanged = error instanceof AccountChangedError;
      throw new Error(t(isChanged ? 'ask.client.accountChanged' : 'ask.newConversation.clearFailed'));
    });
    if (!reply.ok) throw new Error(t('ask.newConversation.clearFailed'));
  };

  return {
    snapshot: chat.snapshot,
    subscribe: chat.subscribe,
    ...runs,
    ...work,

    follow(next: ConversationSurroundings): void {
      surroundings = next;
    },

    start(): () => void {
      const stopFollowing = account.subscribe(followAccount);
      void restore();
      return () => {
        stopFollowing();
        chat.letGo();
      };
    },

    /** Clears the conversation here and on the service; fails with the text to show. */
    async startNew(): Promise<void> {
      const { isReady, operation, message, state } = chat;
      if (!isReady || operation || chat.snapshot().pendingExecution) {
        throw new Error(t('ask.newConversation.checkConfirmation'));
      }
      const id = state.conversation?.id ?? message?.conversationId;
      runs.stop();
      await chat.alone(async (isCurrent) => {
        if (id && chat.userId) await deleteConversation(id);
        if (!isCurrent()) throw new Error(t('ask.client.accountChanged'));
        await Promise.all([chat.dropConversation(), chat.dropMessage()]).catch(() => {
          throw new Error(t('ask.newConversation.clearFailed'));
        });
        chat.dispatch({ type: 'new' });
        surroundings.clearLanding();
      });
    },
  };
}

export type ConversationStore = ReturnType<typeof createConversation>;
