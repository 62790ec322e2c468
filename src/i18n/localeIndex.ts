export * from '@/core/locales';
export { createTranslator } from '@/core/translator';
export { matchLocale, negotiateAcceptLanguage, negotiateLocale, parseAcceptLanguage } from './negotiation';
export { referenceCatalog } from './referenceCatalog';
