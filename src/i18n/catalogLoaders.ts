import type { LocaleCode } from '@/core/locales';
import type { MessageCatalog } from '@/core/translator';
import { referenceCatalog } from './referenceCatalog';

/** Where each locale's texts come from. */
export const catalogLoaders: Readonly<Partial<Record<LocaleCode, () => MessageCatalog>>> = {
  'zh-Hans': () => referenceCatalog,
};
