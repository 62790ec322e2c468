import type { TextStyle } from 'react-native';
import type { MatterDay } from '@/core';
import { dayOverlay, photoTextShadow } from '../background/photoGeometry';

/** From this shade on the usual shadow does; a photo without any would take as much as is added here. */
const SHADED = 0.45;
const BRIGHT = { alpha: 0.6, radius: 7 };

/** White texts on a photo have a shadow, which is stronger the less the photo is darkened. */
export function photoTextStyle(day: MatterDay, scale: number): TextStyle {
  if (!day.photoUri) return {};
  const { alpha, radius, offsetY } = photoTextShadow;
  const brightness = Math.max(0, 1 - dayOverlay(day) / SHADED);
  return {
    textShadowColor: `rgba(0,0,0,${(alpha + BRIGHT.alpha * brightness).toFixed(2)})`,
    textShadowRadius: (radius + BRIGHT.radius * brightness) * scale,
    textShadowOffset: { width: 0, height: offsetY * scale },
  };
}

/** How strongly a lesser text is drawn: on a photo it needs all of its colour. */
export const quietOpacity = ({ photoUri }: MatterDay, opacity: number): number => (photoUri ? 1 : opacity);
