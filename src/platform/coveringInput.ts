import type { CSSProperties } from 'react';
import type { ViewStyle } from 'react-native';
import { lightPalette } from '@/theme';

/** A browser's own control that takes the touches and keys of what is drawn below it. */
export const coveringInput: CSSProperties = {
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  margin: 0,
  opacity: 0,
  cursor: 'pointer',
};

/** Shows which drawing has the keyboard. */
export const focusRing: ViewStyle = {
  outlineWidth: 2,
  outlineStyle: 'solid',
  outlineOffset: 2,
  outlineColor: lightPalette.ink,
};
