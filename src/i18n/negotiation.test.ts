import { expect, it } from 'vitest';
import { matchLocale, negotiateLocale, parseAcceptLanguage } from './negotiation';

it('serves every Chinese tag and falls back to the reference locale', () => {
  expect(['zh-TW', 'zh_Hant_HK', ' ZH ', 'en-US', '*', ''].map(matchLocale)).toEqual([
    'zh-Hans',
    'zh-Hans',
    'zh-Hans',
    undefined,
    undefined,
    undefined,
  ]);
  expect(negotiateLocale(['en', 'fr'])).toBe('zh-Hans');
});

it.each([
  ['fr;q=0.5, zh-TW, en;q=0.5', ['zh-TW', 'fr', 'en']],
  ['en, zh;level=1;q=2', ['zh', 'en']],
  ['en;q=0, fr;q=often, de;q=, ;q=1, zh;q=0.1', ['zh']],
  ['', []],
])('orders the tags of "%s"', (header, tags) => {
  expect(parseAcceptLanguage(header)).toEqual(tags);
});
