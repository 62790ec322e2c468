import { describe, expect, it } from 'vitest';
import { createShareFontLoader, type FontPlatform } from './shareFontLoader';
import { shareFontFamily, shareFontName, shareFontsToDownload } from './shareFonts';
import { textScript } from './textScript';

const none: ReadonlySet<string> = new Set();

it.each([
  ['', 'latin'],
  ['Kyoto 2026', 'latin'],
  ['去 Kyoto 看红叶', 'hans'],
  ['東京の桜', 'ja'],
  ['생일', 'ko'],
  ['Măr', 'vietnamese'],
  ['День', 'cyrillic'],
  ['วันเกิด 生日', 'thai'],
  ['عيد ميلاد', 'arabic'],
])('the text "%s" is %s', (text, script) => {
  expect(textScript(text)).toBe(script);
});

it('Han letters look as the readers expect', () => {
  expect(['ja', 'zh-Hant', 'ko', 'zh-Hans', 'en'].map((locale) => textScript('生日', locale))).toEqual([
    'ja',
    'hant',
    'ko',
    'hans',
    'hans',
  ]);
});

it('draws a text in the system font until its face is there', () => {
  expect(shareFontFamily('serif', none, 700, '生日')).toBeUndefined();
  expect(shareFontFamily('serif', new Set(['DaysSerifSC']), 700, '生日')).toBe('DaysSerifSC');
  expect(shareFontFamily('serif', none, 700, 'Emma')).toBe('DaysSerif');
  expect(shareFontFamily('mono', none, 700, '生日')).toBeUndefined();
  expect(shareFontFamily('default', none, 800, '957')).toBe('Manrope_800ExtraBold');
  expect(shareFontName('hand', '生日')).toBe('ZCOOL KuaiLe');
});

it('fetches only the faces that the texts need', () => {
  const needed = (id: 'serif' | 'mono') => shareFontsToDownload(id, ['生日', 'Emma']).map(({ file }) => file);
  expect([needed('serif'), needed('mono')]).toEqual([['NotoSerifSC-SemiBold.ttf'], []]);
});

describe('loading a font', () => {
  const font = { family: 'DaysHandSC', name: 'ZCOOL KuaiLe', file: 'a.ttf', bytes: 10 };

  /** A phone whose network gives files of some sizes, one after another; some can't be read as fonts. */
  const phone = ({
    kept,
    fetched,
    damaged = [],
  }: {
    kept?: number;
    fetched: number[];
    damaged?: number[];
  }) => {
    let size = kept;
    const asked: string[] = [];
    let loads = 0;
    const platform: FontPlatform = {
      hasFontFamily: () => false,
      keptFontSize: async () => size,
      fetchFont: async (address) => {
        asked.push(address);
        size = fetched.shift();
      },
      loadKeptFont: async () => {
        loads += 1;
        if (damaged.includes(loads)) throw new Error('damaged');
      },
      deleteKeptFont: async () => {
        size = undefined;
      },
    };
    return { ...createShareFontLoader(platform, 'https://host/'), asked, kept: () => size };
  };

  it('takes a whole file that is there, and fetches a shorter one again', async () => {
    const whole = phone({ kept: 10, fetched: [] });
    await whole.ensureShareFont(font);
    expect(whole.asked).toEqual([]);
    expect([...whole.loadedShareFonts.snapshot()]).toEqual(['DaysHandSC']);

    const short = phone({ kept: 9, fetched: [10] });
    await Promise.all([short.ensureShareFont(font), short.ensureShareFont(font)]);
    expect(short.asked).toEqual(['https://host/a.ttf']);
  });

  it.each([
    ['an incomplete', { fetched: [9, 10] }],
    ['a damaged', { fetched: [10, 10], damaged: [1] }],
  ])('keeps no trace of %s one: the next try fetches it anew', async (_, network) => {
    const { ensureShareFont, asked, kept } = phone(network);
    await expect(ensureShareFont(font)).rejects.toThrow();
    expect(kept()).toBeUndefined();
    await ensureShareFont(font);
    expect(asked).toHaveLength(2);
  });
});
