import { IntlMessageFormat } from 'intl-messageformat';
import { intlLocale, isRtlLocale, type LocaleCode, localeDirection, REFERENCE_LOCALE } from './locales';

/** A flat map from text keys to ICU messages. */
export type MessageCatalog = Readonly<Record<string, string>>;

/** The arguments of a message; null gives an argument without a value, which shows as nothing. */
export type MessageValues = Readonly<Record<string, string | number | null | undefined>>;

export interface Translator {
  locale: LocaleCode;
  dir: 'ltr' | 'rtl';
  intlLocale: string;
  /** Whether one of the catalogs holds a text under the key. */
  has(key: string): boolean;
  /** The text of a key; what cannot be resolved comes back as the key. Never fails. */
  t(key: string, values?: MessageValues): string;
}

type MessageElements = ReturnType<IntlMessageFormat['getAst']>;

interface CompiledMessage {
  format(values: Record<string, string | number>): unknown;
  /** Arguments that choose a branch: they must reach the message as they are. */
  selectors: ReadonlySet<string>;
}

type CatalogRole = 'own' | 'fallback';

/** Makes each formatter once: they are slow to make, and nearly all messages need the same few. */
function kept<Options extends object, Formatter>(
  make: (locales: string | string[] | undefined, options: Options | undefined) => Formatter,
) {
  const formatters = new Map<string, Formatter>();
  return (locales?: string | string[], options?: Options): Formatter => {
    const key = `${locales}${JSON.stringify(options ?? {})}`;
    let formatter = formatters.get(key);
    if (!formatter) {
      formatter = make(locales, options);
      formatters.set(key, formatter);
    }
    return formatter;
  };
}

const formatters = {
  getNumberFormat: kept(
    (locales, options: Intl.NumberFormatOptions | undefined) => new Intl.NumberFormat(locales, options),
  ),
  getDateTimeFormat: kept(
    (locales, options: Intl.DateTimeFormatOptions | undefined) => new Intl.DateTimeFormat(locales, options),
  ),
  getPluralRules: kept(
    (locales, options: Intl.PluralRulesOptions | undefined) => new Intl.PluralRules(locales, options),
  ),
};

const NO_SELECTORS: ReadonlySet<string> = new Set();

/** What gives a message its syntax; a text without it stands for itself. */
const SYNTAX = /[{}']/;

function collectSelectors(elements: MessageElements, names: Set<string>): Set<string> {
  for (const element of elements) {
    if ('options' in element) {
      names.add(element.value);
      for (const option of Object.values(element.options)) collectSelectors(option.value, names);
    }
    if ('children' in element) collectSelectors(element.children, names);
  }
  return names;
}

function compileMessage(message: unknown, locale: string): CompiledMessage | null {
  if (typeof message !== 'string' || message === '') return null;
  if (!SYNTAX.test(message)) return { format: () => message, selectors: NO_SELECTORS };
  try {
    const prepared = new IntlMessageFormat(message, locale, undefined, { ignoreTag: true, formatters });
    return {
      format: (values) => prepared.format(values),
      selectors: collectSelectors(prepared.getAst(), new Set()),
    };
  } catch {
    // A message that doesn't parse counts as missing, so that the next catalog serves.
    return null;
  }
}

function formatMessage(message: CompiledMessage, values: MessageValues, isolate: boolean): string | null {
  const passed: Record<string, string | number> = {};
  for (const [name, value] of Object.entries(values)) {
    passed[name] =
      isolate && typeof value === 'string' && !message.selectors.has(name)
        ? `\u2068${value}\u2069`
        : (value ?? '');
  }
  try {
    const result = message.format(passed);
    return Array.isArray(result) ? result.join('') : String(result);
  } catch {
    // An argument that the message needs was not passed.
    return null;
  }
}

const holds = (catalog: MessageCatalog, key: string): boolean =>
  Object.hasOwn(catalog, key) && typeof catalog[key] === 'string';

/** A translator over its own catalog, with a second one for what the first lacks. */
export function createTranslator(
  locale: LocaleCode,
  own: MessageCatalog,
  fallback: MessageCatalog,
): Translator {
  const isolate = isRtlLocale(locale);
  const tag = intlLocale(locale);
  const compiled = new Map<string, CompiledMessage | null>();

  const compile = (role: CatalogRole, key: string): CompiledMessage | null => {
    const cacheKey = `${role}\0${key}`;
    let message = compiled.get(cacheKey);
    if (message === undefined) {
      const catalog = role === 'own' ? own : fallback;
      message = holds(catalog, key)
        ? compileMessage(catalog[key], role === 'own' ? tag : intlLocale(REFERENCE_LOCALE))
        : null;
      compiled.set(cacheKey, message);
    }
    return message;
  };

  return {
    locale,
    dir: localeDirection(locale),
    intlLocale: tag,
    has: (key) => holds(own, key) || holds(fallback, key),
    t: (key, values = {}) => {
      const ownMessage = compile('own', key);
      const text = ownMessage && formatMessage(ownMessage, values, isolate);
      if (text !== null) return text;
      const spare = compile('fallback', key);
      return (spare && formatMessage(spare, values, false)) ?? key;
    },
  };
}
