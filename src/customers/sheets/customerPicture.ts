import { t } from '@/i18n';
import { pickSquare, squareJpeg } from '@/platform/portraitPicker';

/** A failure whose message is made for the user. */
export class PhotoProblem extends Error {}

const SIDE = 320;

/** The largest square in the middle of a picture. */
export function middleSquare({ width, height }: { width: number; height: number }) {
  const side = Math.min(width, height);
  return {
    originX: Math.floor((width - side) / 2),
    originY: Math.floor((height - side) / 2),
    width: side,
    height: side,
  };
}

/** Lets the user choose or take a photo; a small square JPEG as a data URL, or null when they don't. */
export async function pickPhoto(camera: boolean): Promise<string | null> {
  const picked = await pickSquare(camera ? 'camera' : 'library');
  if (picked === 'denied') throw new PhotoProblem(t('customers.photo.cameraDenied'));
  if (!picked) return null;
  const base64 = await squareJpeg(picked, middleSquare(picked), SIDE);
  if (!base64) throw new PhotoProblem(t('customers.photo.failed'));
  return `data:image/jpeg;base64,${base64}`;
}
