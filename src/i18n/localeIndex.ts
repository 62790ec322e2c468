export * from '@/core/texts/locales';
export { createTranslator } from '@/core/texts/translator';
export { matchLocale, negotiateAcceptLanguage, negotiateLocale, parseAcceptLanguage } from './negotiation';
export { referenceCatalog } from './referenceCatalog';
