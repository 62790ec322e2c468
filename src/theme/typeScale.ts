import type { SizeClass } from './sizes';

export interface TypeStyle {
  fontSize: number;
  lineHeight: number;
  fontWeight: '400' | '500' | '700';
}

const textStyles = {
  display: { fontSize: 28, lineHeight: 36, fontWeight: '700' },
  title: { fontSize: 22, lineHeight: 30, fontWeight: '700' },
  heading: { fontSize: 18, lineHeight: 26, fontWeight: '700' },
  itemTitle: { fontSize: 16, lineHeight: 24, fontWeight: '500' },
  body: { fontSize: 16, lineHeight: 26, fontWeight: '400' },
  bodySmall: { fontSize: 14, lineHeight: 22, fontWeight: '400' },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  input: { fontSize: 16, lineHeight: 24, fontWeight: '400' },
  sectionLabel: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  caption: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  button: { fontSize: 17, lineHeight: 22, fontWeight: '500' },
  buttonCompact: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
} satisfies Record<string, TypeStyle>;

export type TextRole = keyof typeof textStyles;

export const typeScale: Record<SizeClass, Record<TextRole, TypeStyle>> = {
  compact: textStyles,
  regular: textStyles,
};

/** How far texts grow with the system's where the room around them is fixed. */
export const maxTextGrowth = {
  /** One or two digits in a circle. */
  circle: 1.5,
  /** A line on a grid, such as an hour's. */
  line: 1.2,
};
