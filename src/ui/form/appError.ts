import { t } from '@/i18n';

/** A failure whose message is made for the user; callers branch on its code. */
export class AppError extends Error {
  constructor(
    message: string,
    readonly code = '',
  ) {
    super(message);
    this.name = 'AppError';
  }
}

/** The line that tells the user of any caught failure. */
export const errorText = (error: unknown): string =>
  error instanceof AppError ? error.message : t('account.error.network');
