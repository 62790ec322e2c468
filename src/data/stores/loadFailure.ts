import { type TextKey, t } from '@/i18n';

/** Whether stored data can't be read however often one tries: by what SQLite says, or by a text that is no JSON. */
const isDamaged = (failure: unknown): boolean =>
  failure instanceof SyntaxError ||
  (failure instanceof Error && /not a database|malformed|corrupt/i.test(failure.message));

/** Why stored data could not be loaded; with damaged ones, what helps is not to load them again. */
export const loadFailure = (failure: unknown, otherwise: TextKey): string =>
  t(isDamaged(failure) ? 'data.damaged' : otherwise);
