import type { TextStyle } from 'react-native';
import type { TextFace } from './fonts';

const weights: Record<TextFace, TextStyle['fontWeight']> = {
  Manrope_400Regular: '400',
  Manrope_500Medium: '500',
  Manrope_600SemiBold: '600',
  Manrope_700Bold: '700',
  Manrope_800ExtraBold: '800',
};

// The face is as heavy as it should be: the browser must not thicken it.
document.documentElement.style.setProperty('font-synthesis-weight', 'none');

/** The weight to ask for beside a face: Chinese glyphs come from another font, which follows the weight. */
export const faceWeight = (face: TextFace): TextStyle['fontWeight'] => weights[face];
