import { LOCALES, type LocaleCode, REFERENCE_LOCALE } from '@/core/texts/locales';

/** The app's locale for a language tag: every Chinese tag is served, whatever its script or region. */
export function matchLocale(tag: string): LocaleCode | undefined {
  const primary = (tag.trim().replaceAll('_', '-').split('-')[0] ?? '').toLowerCase();
  if (primary === 'zh') return 'zh-Hans';
  return LOCALES.find((locale) => locale.toLowerCase() === primary);
}

/** The locale of the first tag that the app serves, else the reference locale. */
export function negotiateLocale(tags: readonly string[]): LocaleCode {
  for (const tag of tags) {
    const locale = matchLocale(tag);
    if (locale) return locale;
  }
  return REFERENCE_LOCALE;
}

function weightOf(parameters: readonly string[]): number {
  const text = parameters
    .map((parameter) => parameter.trim())
    .find((parameter) => parameter.startsWith('q='));
  if (text === undefined) return 1;
  const weight = Number(text.slice(2));
  return Number.isFinite(weight) ? weight : 0;
}

/** The tags of an Accept-Language header, the most wanted first. */
export function parseAcceptLanguage(header: string | null | undefined): string[] {
  if (!header) return [];
  return header
    .split(',')
    .map((item) => {
      const [tag = '', ...parameters] = item.split(';');
      return { tag: tag.trim(), weight: weightOf(parameters) };
    })
    .filter(({ tag, weight }) => tag !== '' && weight > 0)
    .sort((a, b) => b.weight - a.weight)
    .map(({ tag }) => tag);
}

export const negotiateAcceptLanguage = (header: string | null | undefined): LocaleCode =>
  negotiateLocale(parseAcceptLanguage(header));
