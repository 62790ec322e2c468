/**
 * Plural rules for engines that have none, as Android's. They know one language: Chinese, which has a single
 * category. The general packages would do the same at the price of 200 kB that every start has to load.
 */
class ChinesePluralRules implements Intl.PluralRules {
  static supportedLocalesOf(locales: string | readonly string[]): string[] {
    return [locales].flat().filter((locale) => /^zh\b/i.test(locale));
  }

  select(): Intl.LDMLPluralRule {
    return 'other';
  }

  resolvedOptions(): Intl.ResolvedPluralRulesOptions {
    return {
      locale: 'zh',
      pluralCategories: ['other'],
      type: 'cardinal',
      minimumIntegerDigits: 1,
      minimumFractionDigits: 0,
      maximumFractionDigits: 3,
    };
  }
}

if (!('PluralRules' in Intl)) {
  Object.defineProperty(Intl, 'PluralRules', {
    value: ChinesePluralRules,
    configurable: true,
    writable: true,
  });
}
