import { t } from '@/i18n';

/** The texts as one enumeration. */
export const joinedList = (texts: readonly string[]): string =>
  texts.length === 0 ? '' : texts.reduce((list, item) => t('editor.list.join', { list, item }));
