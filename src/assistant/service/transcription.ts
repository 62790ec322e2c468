import { type AssistantTranscriptionRequest, assistantTranscriptionResponseSchema } from '@/data/schemas';
import { t } from '@/i18n';
import {
  AccountChangedError,
  isRequestTimeout,
  recheckAccountAccess,
  type ServiceReply,
  withRequestDeadline,
} from '@/session';
import { AssistantClientError } from './AssistantClientError';
import { type AssistantAccount, assistantAccount } from './assistantAccount';
import { assistantResponseError } from './assistantResponseError';

const DEADLINE_MS = 35_000;

/** What came in place of a reply. */
function transcriptionFailure(error: unknown): AssistantClientError {
  if (error instanceof AccountChangedError) {
    return new AssistantClientError(t('assistant.error.ACCOUNT_CHANGED'), 'ACCOUNT_CHANGED');
  }
  const code: unknown = Reflect.get(Object(error), 'code');
  // The reasons for which the account gave no access are made for the user.
  if (error instanceof Error && typeof code === 'string')
    return new AssistantClientError(error.message, code);
  return new AssistantClientError(
    t(isRequestTimeout(error) ? 'assistant.transcription.timeout' : 'assistant.transcription.unreachable'),
  );
}

const unreadable = ({ bodyError }: ServiceReply): AssistantClientError =>
  bodyError
    ? new AssistantClientError(t('assistant.transcription.unreachable'))
    : new AssistantClientError(t('assistant.transcription.noSpeech'), 'AI_TRANSCRIPTION_INVALID_RESPONSE');

export const createTranscription =
  ({ access, request }: AssistantAccount, recheck: () => void) =>
  async (audioDataUrl: string, locale: string): Promise<string> => {
    const body: AssistantTranscriptionRequest = { audioDataUrl, locale };
    const send = async (signal: AbortSignal): Promise<ServiceReply> =>
      request(await access(), { method: 'POST', path: '/assistant/transcriptions', body, signal });
    const reply = await withRequestDeadline(send, DEADLINE_MS).catch((error: unknown) => {
      throw transcriptionFailure(error);
    });
    if (reply.status === 401 || reply.status === 403) recheck();
    if (!reply.ok) throw assistantResponseError(reply, 'voice');
    const read = assistantTranscriptionResponseSchema.safeParse(reply.body);
    if (!read.success) throw unreadable(reply);
    return read.data.transcript;
  };

/** The text of a recorded voice note, which is given as a data URL. */
export const requestAssistantTranscription = createTranscription(assistantAccount, recheckAccountAccess);
