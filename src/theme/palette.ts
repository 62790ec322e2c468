import { categoryColorPresets } from './colorPresets';

/** The named colours of every screen. */
export interface Palette {
  canvas: string;
  surface: string;
  ink: string;
  muted: string;
  line: string;
  accent: string;
  accentSoft: string;
  onAccent: string;
  danger: string;
  highlight: string;
  onHighlight: string;
}

export const lightPalette: Palette = {
  canvas: '#FFF8F3',
  surface: '#FFF8F3',
  ink: '#24211F',
  muted: '#6B625D',
  line: '#EEE5DF',
  accent: '#24211F',
  accentSoft: '#F3E9E3',
  onAccent: '#FFF8F3',
  danger: '#C03A36',
  highlight: '#FFF0C7',
  onHighlight: '#71551B',
};

/** Only for what asks for a dark appearance itself, such as the card of a count day. */
export const darkPalette: Palette = {
  canvas: '#191715',
  surface: '#211E1B',
  ink: '#FFF8F3',
  muted: '#B6ABA3',
  line: '#332E29',
  accent: '#FFF8F3',
  accentSoft: '#2C2723',
  onAccent: '#191715',
  danger: '#FFAAA0',
  highlight: '#4A3B17',
  onHighlight: '#FFE7A8',
};

export const palette = lightPalette;

/** Choices that rest on an estimate. */
export const estimateColors = {
  light: { background: '#FFF0C7', ink: '#71551B' },
  dark: { background: '#4A3A1D', ink: '#F3D694' },
};

/** Behind the matched parts of a text in search results. */
export const searchMatchColors = {
  light: estimateColors.light.background,
  dark: estimateColors.dark.background,
};

/** The new value in the review of a change. */
export const diffColors = {
  light: { after: '#3D6A39' },
  dark: { after: categoryColorPresets.sage.dark.edge },
};

export const guideColors = {
  light: { fill: '#24211F', ink: '#FEF7F2', edge: 'transparent' },
  dark: { fill: '#3A332E', ink: '#FEF7F2', edge: '#FEF7F229' },
};

export const mipoColors = { card: '#FEF7F2', corner: '#EE896E', face: '#292320' };

/** Dims what lies behind an open strip calendar or side panel. */
export const scrimColor = '#00000065';
