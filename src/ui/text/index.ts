export {
  contentDirection,
  type Direction,
  flipX,
  keepLTR,
  mirrorGlyph,
  textDirection,
  textEnd,
  textStart,
} from './direction';
export { SectionLabel, Text, type TextProps } from './Text';
export type { TextTone } from './textLook';
export { useLargeText } from './useLargeText';
