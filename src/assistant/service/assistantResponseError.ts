import { referenceCatalog, t } from '@/i18n';
import type { ServiceReply } from '@/session';
import { AssistantClientError } from './AssistantClientError';

const isText = (value: unknown): value is string => typeof value === 'string';

/** The text of the first key that the catalog has. */
const firstText = (...keys: string[]): string | undefined => {
  const key = keys.find((name) => Object.hasOwn(referenceCatalog, name));
  return key && t(key);
};

/** What the user is told of an error that a finished run reports. */
export const assistantErrorText = (code: string, fallback: string): string =>
  firstText(`assistant.error.${code}`) ?? fallback;

/** The failure that a refusing reply stands for. */
export function assistantResponseError(
  { status, body }: Pick<ServiceReply, 'status' | 'body'>,
  voice = false,
): AssistantClientError {
  const [given, message, resetAt] = ['code', 'message', 'resetAt'].map((name) =>
    Reflect.get(Object(body), name),
  );
  const code = isText(given) ? given : `HTTP_${status}`;
  const fallback = status === 413 ? 'status413' : voice ? 'voiceFallback' : 'fallback';
  const text =
    firstText(`assistant.httpError.${code}`, `assistant.error.${code}`) ||
    (isText(message) && message) ||
    t(`assistant.httpError.${fallback}`);
  return new AssistantClientError(text, code, isText(resetAt) ? resetAt : null);
}
