import { type RefusalTexts, refusalText } from '@/data/schemas';
import { type TextKey, t } from '@/i18n';
import { AppError } from '@/ui';
import type { SessionFailure } from './sessionClient';

/** A refusal of the session service; for codes by e-mail it tells when the next one may be sent. */
export class EmailAuthError extends AppError {
  constructor(
    code: string,
    message: string,
    readonly resendAvailableAt = 0,
  ) {
    super(message, code);
  }
}

const texts: RefusalTexts = {
  OTP_EXPIRED: 'account.error.otpExpired',
  INVALID_OTP: 'account.error.invalidOtp',
  TOO_MANY_ATTEMPTS: 'account.error.tooManyAttempts',
  TOO_MANY_REQUESTS: 'account.error.tooManyRequests',
  EMAIL_COOLDOWN: 'account.error.emailCooldown',
  ACCOUNT_NOT_FOUND: 'account.error.accountNotFound',
  EMAIL_METHOD_REQUIRED: 'account.error.emailMethodRequired',
  EMAIL_IN_USE: 'account.error.emailInUse',
  EMAIL_UNCHANGED: 'account.error.emailUnchanged',
  MAIL_UNAVAILABLE: 'account.error.mailUnavailable',
  AUTH_REQUIRED: 'account.error.sessionEnded',
  VERIFICATION_REQUIRED: 'account.error.verificationRequired',
  INVITE_NOT_FOUND: 'phoneAuth.error.inviteNotFound',
  INVITE_EXPIRED: 'phoneAuth.error.inviteExpired',
  INVITE_USED_UP: 'phoneAuth.error.inviteUsedUp',
  PHONE_TAKEN: 'phoneAuth.error.phoneTaken',
  CONSENT_OUTDATED: 'phoneAuth.error.consentOutdated',
  INVALID_PHONE_OR_PASSWORD: 'phoneAuth.error.invalidPhoneOrPassword',
  INVALID_PASSWORD: 'phoneAuth.error.invalidPassword',
};

function textKeyOf({ code = '', status }: SessionFailure): TextKey {
  const known = refusalText(texts, code);
  if (known) return known;
  if (status === undefined) return 'account.error.network';
  return status === 429 ? 'account.error.tooManyRequests' : 'account.error.requestFailed';
}

/** The error to show for a refusal. */
export const authError = (failure: SessionFailure): EmailAuthError =>
  new EmailAuthError(failure.code ?? 'NETWORK_ERROR', t(textKeyOf(failure)), failure.resendAvailableAt);
