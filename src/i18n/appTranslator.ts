import '@/platform/intl';
import type { MessageCatalog } from '@/core/texts/translator';
import { catalogLoaders } from './catalogLoaders';
import { preferredLanguageTags } from './deviceLocale';
import {
  createTranslator,
  LOCALE_AUTONYMS,
  type LocaleCode,
  negotiateLocale,
  referenceCatalog,
} from './localeIndex';
import type { TextKey } from './referenceCatalog';
import type { TextValues } from './textValues';

export const locale: LocaleCode = negotiateLocale(preferredLanguageTags());

function ownCatalog(): MessageCatalog {
  try {
    return catalogLoaders[locale]?.() ?? referenceCatalog;
  } catch {
    // Texts in the reference locale are better than none.
    return referenceCatalog;
  }
}

export const translator = createTranslator(locale, ownCatalog(), referenceCatalog);

/** The text of a key with its arguments filled in; a key that cannot be resolved comes back as it is. */
export const t: <Key extends TextKey>(key: Key, ...values: TextValues<Key>) => string = translator.t;

/** The writing direction of the interface. */
export const dir = translator.dir;

export const isRTL = dir === 'rtl';

/** The language tag for the platform's date, number and collation services. */
export const intlLocale = translator.intlLocale;

/** The locale's name in its own language. */
export const localeName = LOCALE_AUTONYMS[locale];
