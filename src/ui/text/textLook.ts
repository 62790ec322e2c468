import type { TextStyle } from 'react-native';
import type { TextFace } from '@/platform/fonts';

export type TextTone = 'ink' | 'muted' | 'danger' | 'onAccent' | 'onHighlight';

const toneClasses: Record<TextTone, string> = {
  ink: 'text-ink',
  muted: 'text-muted',
  danger: 'text-danger',
  onAccent: 'text-on-accent',
  onHighlight: 'text-on-highlight',
};

const COLOR_CLASS =
  /(^|\s)text-(ink|muted|danger|on-accent|on-highlight|accent|accent-soft|canvas|surface|line)(?=\s|$)/;
const ALIGN_CLASS = /(^|\s)text-(left|right|center|justify|start|end)(?=\s|$)/;

export const alignsItself = (className: string): boolean => ALIGN_CLASS.test(className);

/** The classes of a text, led by that of its colour. A text with a role is ink unless its classes say otherwise. */
export function textClasses(className: string, tone: TextTone | undefined, hasRole: boolean): string {
  const used = tone ?? (hasRole && !COLOR_CLASS.test(className) ? 'ink' : undefined);
  return used ? `${toneClasses[used]} ${className}`.trim() : className;
}

const faces: readonly [className: string, weight: string, face: TextFace][] = [
  ['font-extrabold', '800', 'Manrope_800ExtraBold'],
  ['font-bold', '700', 'Manrope_700Bold'],
  ['font-semibold', '600', 'Manrope_600SemiBold'],
  ['font-medium', '500', 'Manrope_500Medium'],
];

/** The face that a weight is drawn with. */
export const textFace = (className: string, weight: TextStyle['fontWeight']): TextFace =>
  faces.find(([name, value]) => className.includes(name) || String(weight) === value)?.[2] ??
  'Manrope_400Regular';
