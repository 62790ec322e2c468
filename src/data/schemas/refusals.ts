import type { TextKey } from '@/i18n';
import type { customerErrorCodes } from './customers';
import type { phoneAuthErrorCodes } from './phoneSignIn';
import type { syncErrorCodes } from './syncProtocol';

type ToldByAssistant<Key> = Key extends `assistant.error.${infer Code}` ? Code : never;

/** Why the service refuses a call: what it answers, and what the app has a text or a way out for. */
export type RefusalCode =
  | (typeof customerErrorCodes)[number]
  | (typeof phoneAuthErrorCodes)[number]
  | (typeof syncErrorCodes)[number]
  | ToldByAssistant<TextKey>
  | 'ACCOUNT_NOT_FOUND'
  | 'AI_APPROVAL_UNAVAILABLE'
  | 'AI_EDIT_INVALID'
  | 'BODY_INCOMPLETE'
  | 'BODY_TOO_LARGE'
  | 'DELETION_NOT_FOUND'
  | 'EMAIL_COOLDOWN'
  | 'EMAIL_IN_USE'
  | 'EMAIL_METHOD_REQUIRED'
  | 'EMAIL_UNCHANGED'
  | 'INVALID_EMAIL'
  | 'INVALID_JSON'
  | 'INVALID_OTP'
  | 'MAIL_UNAVAILABLE'
  | 'MEDIA_NOT_FOUND'
  | 'MEMBER_NOT_FOUND'
  | 'NOT_FOUND'
  | 'ORIGIN_REFUSED'
  | 'OTP_EXPIRED'
  | 'RATE_LIMITED'
  | 'RELEASE_NOT_FOUND'
  | 'TOO_MANY_ATTEMPTS'
  | 'TOO_MANY_REQUESTS'
  | 'VERIFICATION_REQUIRED';

/** What the app says of some refusals. */
export type RefusalTexts = Readonly<Partial<Record<RefusalCode, TextKey>>>;

/** The text for a code as the service sent it. */
export const refusalText = (texts: RefusalTexts, sent: string): TextKey | undefined =>
  Object.entries(texts).find(([code]) => code === sent)?.[1];

/** Whether the service refused a call for one of these reasons. */
export const isRefusal = (error: unknown, ...codes: RefusalCode[]): boolean =>
  codes.some((code) => code === Reflect.get(Object(error), 'code'));
