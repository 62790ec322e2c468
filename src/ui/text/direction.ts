import type { TextStyle, ViewStyle } from 'react-native';
import { dir, isRTL } from '@/i18n';

export type Direction = 'ltr' | 'rtl';

const RTL_LETTER = /[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFF\u{10800}-\u{10E7F}\u{1E800}-\u{1EEFF}]/u;
const FIRST_LETTER = new RegExp(`${RTL_LETTER.source}|\\p{L}`, 'u');

/** The direction that a text's first letter runs in; none for a text without letters. */
export function textDirection(text: string): Direction | undefined {
  const [letter] = FIRST_LETTER.exec(text) ?? [];
  if (letter === undefined) return undefined;
  return RTL_LETTER.test(letter) ? 'rtl' : 'ltr';
}

/** The style of a text that runs against the interface; none for others. */
export function contentDirection(
  text: unknown,
  align: TextStyle['textAlign'] = 'auto',
): TextStyle | undefined {
  const direction = typeof text === 'string' ? textDirection(text) : undefined;
  if (!direction || direction === dir) return undefined;
  const kept = align === 'center' || align === 'justify';
  return {
    direction,
    writingDirection: direction,
    ...(!kept && { textAlign: direction === 'rtl' ? 'right' : 'left' }),
  };
}

/** Makes "forward" point to the trailing edge in gestures and slides. */
export const flipX = isRTL ? -1 : 1;

export const textStart = 'left';
export const textEnd = 'right';

/** For drawings whose geometry must not mirror. */
export const keepLTR: ViewStyle = { direction: 'ltr' };

export const mirrorGlyph: ViewStyle | undefined = isRTL ? { transform: [{ scaleX: -1 }] } : undefined;
