import { isTextKey, t } from '@/i18n';
import type { ServiceReply } from '@/session';
import { AssistantClientError } from './AssistantClientError';

const isText = (value: unknown): value is string => typeof value === 'string';

/** The text of the first key that the catalog has. */
const firstText = (...keys: string[]): string | undefined => {
  const key = keys.find(isTextKey);
  return key && t(key);
};

/** What the user is told of an error that a finished run reports. */
export const assistantErrorText = (code: string, fallback: string): string =>
  firstText(`assistant.error.${code}`) ?? fallback;

/** The failure that a refusing reply stands for; `sent` is what it refuses. */
export function assistantResponseError(
  { status, body }: Pick<ServiceReply, 'status' | 'body'>,
  sent: 'message' | 'voice' | 'change' = 'message',
): AssistantClientError {
  const [given, message, resetAt] = ['code', 'message', 'resetAt'].map((name) =>
    Reflect.get(Object(body), name),
  );
  const code = isText(given) ? given : `HTTP_${status}`;
  const fallback = status === 413 ? 'status413' : sent === 'voice' ? 'voiceFallback' : 'fallback';
  const keys = [`assistant.httpError.${code}`, `assistant.error.${code}`];
  const text =
    // The first kind of text tells that a message is kept, where there was one.
    firstText(...(sent === 'change' ? keys.reverse() : keys)) ||
    (isText(message) && message) ||
    t(`assistant.httpError.${fallback}`);
  return new AssistantClientError(text, code, isText(resetAt) ? resetAt : null);
}
