import { ZodError } from 'zod';
import { type RefusalTexts, refusalText } from '@/data/schemas';
import { type TextKey, t } from '@/i18n';

const codeTexts: RefusalTexts = {
  SCHEDULE_CLIENT_UPDATE_REQUIRED: 'sync.error.updateRequired',
  PROTOCOL_UNSUPPORTED: 'sync.error.updateRequired',
  AUTH_REQUIRED: 'sync.error.authRequired',
  RATE_LIMITED: 'sync.error.rateLimited',
  SYNC_UNAVAILABLE: 'sync.error.unavailable',
  INVALID_BATCH: 'sync.error.invalidBatch',
  QUOTA_EXCEEDED: 'sync.error.quotaExceeded',
  ACCOUNT_CHANGED: 'sync.error.accountChanged',
};

const statusTexts = new Map<unknown, TextKey>([
  [426, 'sync.error.updateRequired'],
  [429, 'sync.error.rateLimited'],
]);

/** How phones and browsers say that a request did not get through. */
const connectionFailure =
  /fetch failed|failed to fetch|network request failed|networkerror|load failed|connection unavailable/i;

const bareCode = /^[A-Z][A-Z0-9_]{1,63}$/;

/** What the system says of itself is not meant for people. */
const systemErrors: unknown[] = ['SyntaxError', 'TypeError', 'RangeError', 'ReferenceError'];

const messageOf = (failure: unknown): string =>
  failure instanceof Error ? failure.message : String(failure);

const isNamed = (failure: unknown, name: string): boolean =>
  failure instanceof Error && failure.name === name;

/** Whether a request failed because the network did, or took too long. */
export const isSyncConnectionError = (failure: unknown): boolean =>
  isNamed(failure, 'TimeoutError') ||
  isNamed(failure, 'AbortError') ||
  connectionFailure.test(messageOf(failure));

/** Whether the account's cloud data could not be read. */
export const isInvalidCloudData = (failure: unknown): boolean =>
  failure instanceof ZodError || (failure instanceof Error && failure.message === 'INVALID_CLOUD_DATA');

/** What the screens say of a failed sync. */
export function syncErrorMessage(failure: unknown): string {
  if (isInvalidCloudData(failure)) return t('sync.error.unreadable');
  const message = messageOf(failure);
  const known = refusalText(codeTexts, message) ?? statusTexts.get(Reflect.get(Object(failure), 'status'));
  if (known) return t(known);
  if (isNamed(failure, 'TimeoutError')) return t('sync.error.timeout');
  if (isSyncConnectionError(failure)) return t('sync.error.connection');
  if (bareCode.test(message)) return t('sync.error.genericWithCode', { code: message });
  const isTechnical = /[[\]{}\r\n]/.test(message) || message.length > 400;
  if (isTechnical || (failure instanceof Error && systemErrors.includes(failure.name))) {
    return t('sync.error.generic');
  }
  return message;
}
