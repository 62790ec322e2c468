import { t } from '@/i18n';
import { failureText } from '@/wording';

/** Why a correction was not taken. */
export const notPreparedText = (failure: unknown): string => failureText(failure, t('ask.edit.notPrepared'));
