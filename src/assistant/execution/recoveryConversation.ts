import { B2_PROTOCOL, type B2Conversation, isRefusal } from '@/data/schemas';
import { t } from '@/i18n';

const LIFETIME_MS = 43_200_000;

/** Whether the service no longer knows what was approved. */
export const isForgotten = (failure: unknown): boolean =>
  isRefusal(failure, 'AI_CONVERSATION_UNAVAILABLE', 'AI_APPROVAL_UNAVAILABLE');

/** Says what became of an approval, in place of a conversation that the service has lost. */
export function recoveryConversation(
  ownerId: string,
  saved: boolean,
  now: number,
  newId: () => string,
): B2Conversation {
  return {
    protocol: B2_PROTOCOL,
    id: newId(),
    ownerId,
    epoch: null,
    revision: 0,
    proposal: null,
    expiresAt: new Date(now + LIFETIME_MS).toISOString(),
    turns: [
      {
        id: newId(),
        role: 'assistant',
        text: t(saved ? 'ask.execution.recoverySaved' : 'ask.execution.recoveryNotSaved'),
        blocks: [],
        photos: [],
        createdAt: new Date(now).toISOString(),
      },
    ],
  };
}
