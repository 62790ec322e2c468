/** The locales that the app has; texts and formats of every screen follow the first. */
export const LOCALES = ['zh-Hans'] as const;

export type LocaleCode = (typeof LOCALES)[number];

/** The locale of the catalog that fills the gaps of others. */
export const REFERENCE_LOCALE: LocaleCode = 'zh-Hans';

/** Each locale's name in its own language. */
export const LOCALE_AUTONYMS: Record<LocaleCode, string> = { 'zh-Hans': '简体中文' };

export const isLocaleCode = (value: unknown): value is LocaleCode =>
  LOCALES.some((locale) => locale === value);

export const isRtlLocale = (_locale: LocaleCode): boolean => false;

export const localeDirection = (locale: LocaleCode): 'ltr' | 'rtl' => (isRtlLocale(locale) ? 'rtl' : 'ltr');

/** The tag that the platform's formatters take for a locale. */
export const intlLocale = (locale: LocaleCode): string => locale;

/** The part of a web path that names the locale: none while there is only one. */
export const localePathSegment = (_locale: LocaleCode): string => '';

export const localeFromPathSegment = (_segment: string): LocaleCode | undefined => undefined;

export const htmlLang = (locale: LocaleCode): string => locale;
