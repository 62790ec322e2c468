import { locale as appLocale } from '@/i18n';

export type TextScript =
  'latin' | 'cyrillic' | 'vietnamese' | 'hans' | 'hant' | 'ja' | 'ko' | 'thai' | 'arabic';

/** How the readers of a locale expect Han characters to look. */
const hanScripts: Record<string, TextScript> = { ja: 'ja', 'zh-Hant': 'hant', ko: 'ko' };

const VIETNAMESE = /[ăâđêôơưĂÂĐÊÔƠƯ\u{1EA0}-\u{1EF9}]|\u{0300}|\u{0301}|\u{0303}|\u{0309}|\u{0323}/u;

/** The first match counts: a title of Chinese and Latin letters is Chinese. */
const scripts: readonly [RegExp, TextScript | null][] = [
  [/\p{Script=Arabic}/u, 'arabic'],
  [/\p{Script=Thai}/u, 'thai'],
  [/\p{Script=Hangul}/u, 'ko'],
  [/[\p{Script=Hiragana}\p{Script=Katakana}]/u, 'ja'],
  [/\p{Script=Han}/u, null],
  [/\p{Script=Cyrillic}/u, 'cyrillic'],
  [VIETNAMESE, 'vietnamese'],
];

/** The script that decides the face of a text. */
export function textScript(text: string, locale: string = appLocale): TextScript {
  const match = scripts.find(([letters]) => letters.test(text));
  if (!match) return 'latin';
  return match[1] ?? hanScripts[locale] ?? 'hans';
}
