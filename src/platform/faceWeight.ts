import type { TextStyle } from 'react-native';
import type { TextFace } from './fonts';

/** The weight to ask for beside a face. A phone asked for more than normal would look for another font. */
export const faceWeight = (_face: TextFace): TextStyle['fontWeight'] => 'normal';
