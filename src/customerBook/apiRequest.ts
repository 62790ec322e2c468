import { type RefusalTexts, refusalText } from '@/data/schemas';
import { t } from '@/i18n';
import {
  AccountChangedError,
  accountRequestAccess,
  type ServiceReply,
  type ServiceRequest,
  serviceRequest,
  withRequestDeadline,
} from '@/session';
import { AppError } from '@/ui';

/** The sheets that wait for a reply can't be left before it comes. */
const DEADLINE_MS = 45_000;

export interface ApiReply {
  /** The reply's JSON, or null. */
  value: unknown;
  /** Of the account that asked; an account record in the reply counts only as long as it is the current one. */
  generation: number;
}

export interface ApiRequestOptions {
  body?: unknown;
  /** The texts for this call's codes, by their keys. */
  messages?: RefusalTexts;
  /** Stays the same when the request is repeated: what it makes is then made only once. */
  onceKey?: string;
}

/** No reply came. The service may have done what it was asked all the same. */
export class NoReplyError extends AppError {
  constructor() {
    super(t('account.error.network'));
  }
}

const texts: RefusalTexts = { AUTH_REQUIRED: 'account.error.sessionEnded' };

function refusal({ body }: ServiceReply, messages: RefusalTexts = {}): AppError {
  const given: unknown = Reflect.get(Object(body), 'code');
  const code = typeof given === 'string' ? given : '';
  const known = refusalText({ ...texts, ...messages }, code);
  return new AppError(t(known ?? 'account.error.requestFailed'), code);
}

/** One request for the signed-in account. What fails before it is sent reaches the caller as it is. */
export async function apiRequest(
  method: ServiceRequest['method'],
  path: string,
  { body, messages, onceKey }: ApiRequestOptions = {},
): Promise<ApiReply> {
  const access = await accountRequestAccess();
  const headers = onceKey === undefined ? undefined : { 'Idempotency-Key': onceKey };
  let reply: ServiceReply;
  try {
    reply = await withRequestDeadline(
      (signal) => serviceRequest(access, { method, path, body, headers, signal }),
      DEADLINE_MS,
    );
  } catch (error) {
    if (error instanceof AccountChangedError) throw new AppError(t('account.error.accountChanged'));
    throw new NoReplyError();
  }
  if (!reply.ok) throw refusal(reply, messages);
  return { value: reply.body ?? null, generation: access.captured.generation };
}
