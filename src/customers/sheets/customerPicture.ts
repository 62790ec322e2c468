import { t } from '@/i18n';
import type { PickedPhoto } from '@/platform/photoPicker';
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

/** A small square JPEG of a photo, as a data URL. */
export async function portraitOf(photo: PickedPhoto): Promise<string> {
  const base64 = await squareJpeg(photo, middleSquare(photo), SIDE);
  if (!base64) throw new PhotoProblem(t('customers.photo.failed'));
  return `data:image/jpeg;base64,${base64}`;
}

/** Lets the user choose or take a photo; a small square JPEG as a data URL, or null when they don't. */
export async function pickPhoto(camera: boolean): Promise<string | null> {
  const picked = await pickSquare(camera ? 'camera' : 'library');
  if (picked === 'denied') throw new PhotoProblem(t('customers.photo.cameraDenied'));
  return picked && portraitOf(picked);
}
