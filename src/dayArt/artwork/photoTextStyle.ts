import type { TextStyle } from 'react-native';
import type { MatterDay } from '@/core';
import { photoTextShadow } from '../background/photoGeometry';

/** White texts on a photo have a shadow. */
export function photoTextStyle(day: MatterDay, scale: number): TextStyle {
  if (!day.photoUri) return {};
  const { color, radius, offsetY } = photoTextShadow;
  return {
    textShadowColor: color,
    textShadowRadius: radius * scale,
    textShadowOffset: { width: 0, height: offsetY * scale },
  };
}
