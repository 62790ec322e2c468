import type { LocaleCode } from '@/core/texts/locales';
import type { MessageCatalog } from '@/core/texts/translator';
import { referenceCatalog } from './referenceCatalog';

/** Where each locale's texts come from. */
export const catalogLoaders: Readonly<Partial<Record<LocaleCode, () => MessageCatalog>>> = {
  'zh-Hans': () => referenceCatalog,
};
