import type {
  AssistantScheduleRecord,
  B2Conversation,
  B2CustomerSnapshot,
  B2FollowUp,
  B2Message,
  B2Turn,
  CandidateOperation,
  SyncDay,
} from '@/data/schemas';
import { t } from '@/i18n';

/** What the chat shows. */
export interface ConversationState {
  conversation: B2Conversation | null;
  /** The user's turn of the message in flight. */
  pending: B2Turn | null;
  phase: 'idle' | 'sending' | 'stopped' | 'failed' | 'applying' | 'editing';
  error: string;
  /** The error only says that a reply is unfinished. */
  softError?: boolean;
  errorDetail?: string;
  /** Trying again can't help. */
  noRetry?: boolean;
  /** How far the run in flight has come, in words and as a code. */
  progress?: string;
  activity?: string;
  /** The reply that the latest complete run gave. */
  completedId?: string;
}

export const emptyConversation: ConversationState = {
  conversation: null,
  pending: null,
  phase: 'idle',
  error: '',
};

export type ConversationAction =
  | { type: 'restore' | 'receive'; conversation: B2Conversation }
  | { type: 'send'; pending: B2Turn }
  | { type: 'progress'; text: string; code: string }
  | { type: 'fail'; message: string; soft?: boolean; detail?: string; noRetry?: boolean }
  | { type: 'busy'; phase: 'applying' | 'editing' }
  | { type: 'expire-request' | 'stop' | 'new' };

/** The latest turn of the user or the assistant. */
export const lastTurnId = (turns: readonly B2Turn[], role: B2Turn['role']): string | undefined =>
  turns.filter((turn) => turn.role === role).at(-1)?.id;

const withoutProgress = ({ progress: _, activity: __, ...state }: ConversationState): ConversationState =>
  state;

export function conversationReducer(state: ConversationState, action: ConversationAction): ConversationState {
  switch (action.type) {
    case 'restore':
      return { ...emptyConversation, conversation: action.conversation };
    case 'receive': {
      const { conversation } = action;
      const completedId = lastTurnId(conversation.turns, 'assistant');
      return { ...emptyConversation, conversation, completedId };
    }
    case 'send': {
      const { errorDetail: _, noRetry: __, ...kept } = withoutProgress(state);
      return { ...kept, phase: 'sending', pending: action.pending, error: '' };
    }
    case 'progress':
      return state.phase === 'sending' ? { ...state, progress: action.text, activity: action.code } : state;
    case 'fail': {
      const { message, soft = false, detail, noRetry } = action;
      const kept = withoutProgress(state);
      return { ...kept, phase: 'failed', error: message, softError: soft, errorDetail: detail, noRetry };
    }
    case 'expire-request':
      return { ...state, pending: null, phase: 'failed', error: t('ask.conversation.expired') };
    case 'stop':
      return { ...withoutProgress(state), phase: 'stopped', error: '' };
    case 'busy':
      return { ...state, phase: action.phase, error: '' };
    case 'new':
      return emptyConversation;
  }
}

/** What the chat gives with a message; the holder adds the rest. */
export type MessageFields = Omit<B2Message, 'protocol' | 'requestId' | 'conversationId'>;

/** What an editor made of a proposed change. */
export type ProposalPatch =
  | { event: AssistantScheduleRecord; linkedEvents?: readonly AssistantScheduleRecord[] }
  | { day: SyncDay }
  | { customer: B2CustomerSnapshot }
  | { followUp: B2FollowUp }
  | { candidate: CandidateOperation };

export type ProposalEditRequest = ProposalPatch & {
  conversationId: string;
  version: number;
  changeId: string;
  timeZone: string;
};

/** The turn that stands for a message until the conversation holds it. */
export function pendingTurn(message: B2Message): B2Turn {
  const { requestId, input, voiceTranscripts, images, documents = [], anchorInstant } = message;
  const text = [input, ...voiceTranscripts].filter(Boolean).join('\n');
  const attached = documents.length > 0 ? 'ask.pending.attachedFile' : 'ask.pending.attachedPhoto';
  return {
    id: requestId,
    role: 'user',
    text: text || t(attached),
    blocks: [],
    createdAt: anchorInstant,
    photos: images.map(({ id = requestId, name, context }) => ({ id, name, context })),
    ...(documents.length > 0 && { documents: documents.map(({ id = requestId, name }) => ({ id, name })) }),
  };
}

/** The conversation's turns and, after them, the message in flight. */
export function shownTurns({ conversation, pending }: ConversationState): readonly B2Turn[] {
  const turns = conversation?.turns ?? [];
  return !pending || turns.some(({ id }) => id === pending.id) ? turns : [...turns, pending];
}

/** Whether a turn tells what the user's approval has saved. */
export const isSavedTurn = (id: string | undefined): boolean => id?.startsWith('saved:') ?? false;
