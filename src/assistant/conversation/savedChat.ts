import type { LongTexts } from '@/data';
import { type B2Conversation, type B2Message, b2ConversationSchema, b2MessageSchema } from '@/data/schemas';
import { conversationKey, requestKey } from './storedConversation';

const MESSAGE_LIFETIME_MS = 43_200_000;

/** When a message without a conversation is given up. */
export const messageExpiry = ({ anchorInstant }: B2Message): number =>
  Date.parse(anchorInstant) + MESSAGE_LIFETIME_MS;

export const isExpired = ({ expiresAt }: B2Conversation, now: number): boolean =>
  Date.parse(expiresAt) <= now;

export interface SavedChat {
  conversation: B2Conversation | null;
  /** The message that has no reply yet. */
  message: B2Message | null;
  /** One that has waited too long. */
  givenUp: B2Message | null;
}

/** What a user's chat left on the device, as far as it still counts. Fails when it can't be read. */
export async function readSavedChat(
  texts: Pick<LongTexts, 'getItem'>,
  userId: string | undefined,
  now: number,
): Promise<SavedChat> {
  const [chat, request] = await Promise.all([
    texts.getItem(conversationKey(userId)),
    texts.getItem(requestKey(userId)),
  ]);
  const message = request === null ? null : b2MessageSchema.parse(JSON.parse(request));
  const stored = b2ConversationSchema.safeParse(chat && JSON.parse(chat)).data ?? null;
  const isOver = stored !== null && isExpired(stored, now);
  const conversation = stored?.ownerId === userId && !isOver ? stored : null;
  const isGivenUp = message !== null && (isOver || messageExpiry(message) <= now);
  return { conversation, message: isGivenUp ? null : message, givenUp: isGivenUp ? message : null };
}
