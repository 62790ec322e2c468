import type { TextStyle } from 'react-native';
import { type ShareFontEntry, shareFontDownloads } from '@/data/records/shareFontDownloads';
import { faceWeight } from '@/platform/faceWeight';
import type { TextFace } from '@/platform/fonts';
import { type TextScript, textScript } from './textScript';

export type ShareFontId = 'default' | 'serif' | 'mono' | 'hand';

export type ShareFontWeight = 400 | 600 | 700 | 800;

interface ShareFont {
  id: ShareFontId;
  label: string;
  /** Its face for Latin texts. */
  family?: string;
}

/** The styles of share pictures, in the order in which they are offered. */
export const shareFonts: readonly ShareFont[] = [
  { id: 'default', label: 'Manrope' },
  { id: 'serif', label: 'DM Serif Display', family: 'DaysSerif' },
  { id: 'mono', label: 'Space Mono', family: 'DaysMono' },
  { id: 'hand', label: 'Kalam', family: 'DaysHand' },
];

type Families = Partial<Record<TextScript, string>>;

/** Without a family a text is drawn in the system's font. */
const familiesOf: Record<Exclude<ShareFontId, 'default'>, Families> = {
  serif: {
    latin: 'DaysSerif',
    cyrillic: 'DaysSerifPlayfair',
    vietnamese: 'DaysSerifPlayfair',
    hans: 'DaysSerifSC',
    hant: 'DaysSerifTC',
    ja: 'DaysSerifJP',
    ko: 'DaysSerifKR',
    thai: 'DaysSerifThai',
    arabic: 'DaysSerifArabic',
  },
  mono: { latin: 'DaysMono', cyrillic: 'DaysMonoPlex', vietnamese: 'DaysMono' },
  hand: {
    latin: 'DaysHand',
    cyrillic: 'DaysHandCaveat',
    vietnamese: 'DaysHandPatrick',
    hans: 'DaysHandSC',
    hant: 'DaysHandTC',
    ja: 'DaysHandJP',
    ko: 'DaysHandKR',
    thai: 'DaysHandThai',
    arabic: 'DaysHandArabic',
  },
};

/** The faces that come with the app. */
const shippedNames: Record<string, string> = {
  DaysSerif: 'DM Serif Display',
  DaysMono: 'Space Mono',
  DaysHand: 'Kalam',
  DaysSerifPlayfair: 'Playfair Display',
  DaysMonoPlex: 'IBM Plex Mono',
  DaysHandCaveat: 'Caveat',
  DaysHandPatrick: 'Patrick Hand',
  DaysSerifThai: 'Noto Serif Thai',
  DaysHandThai: 'Itim',
  DaysSerifArabic: 'Amiri',
  DaysHandArabic: 'Aref Ruqaa',
};

const manropeFaces: Record<ShareFontWeight, TextFace> = {
  400: 'Manrope_400Regular',
  600: 'Manrope_600SemiBold',
  700: 'Manrope_700Bold',
  800: 'Manrope_800ExtraBold',
};

const manropeScripts: ReadonlySet<TextScript> = new Set<TextScript>(['latin', 'cyrillic', 'vietnamese']);

export const hasManropeLetters = (text: string): boolean => manropeScripts.has(textScript(text));

const downloadOf = (family: string | undefined): ShareFontEntry | undefined =>
  shareFontDownloads.find((entry) => entry.family === family);

/** The family that a style means for a text, whether or not it is there yet. */
export const shareFontFamilyFor = (id: ShareFontId, text: string): string | undefined =>
  id === 'default' ? undefined : familiesOf[id][textScript(text)];

/** The family to draw a text with now; none for the system's font. */
export function shareFontFamily(
  id: ShareFontId,
  loaded: ReadonlySet<string>,
  weight: ShareFontWeight = 400,
  text = '',
): string | undefined {
  if (id === 'default') return hasManropeLetters(text) ? manropeFaces[weight] : undefined;
  const family = shareFontFamilyFor(id, text);
  return family && (!downloadOf(family) || loaded.has(family)) ? family : undefined;
}

/** A face is as heavy as it should be; only the system's font is told the weight. */
export function shareFontStyle(
  id: ShareFontId,
  loaded: ReadonlySet<string>,
  weight: ShareFontWeight,
  text: string,
): TextStyle {
  const fontFamily = shareFontFamily(id, loaded, weight, text);
  if (!fontFamily) return { fontWeight: `${weight}` };
  return { fontFamily, fontWeight: id === 'default' ? faceWeight(manropeFaces[weight]) : '400' };
}

/** What the face of a style for a text is called. */
export function shareFontName(id: ShareFontId, text: string): string | undefined {
  const family = shareFontFamilyFor(id, text);
  return family && (downloadOf(family)?.name ?? shippedNames[family]);
}

/** The faces that a style needs for some texts and that don't come with the app. */
export function shareFontsToDownload(id: ShareFontId, texts: readonly string[]): ShareFontEntry[] {
  const families = new Set(texts.map((text) => shareFontFamilyFor(id, text)));
  return shareFontDownloads.filter(({ family }) => families.has(family));
}
