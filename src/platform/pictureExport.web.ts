import { domToBlob } from 'modern-screenshot';
import type { View } from 'react-native';
import type { ExportOutcome, PictureSize } from './pictureExport';

export const pictureUnit = (): number => 1;

export const clearSharedPictures = (): void => undefined;

const isElement = (view: unknown): view is HTMLElement => view instanceof HTMLElement;

export async function capturePicture(view: View, { width, height }: PictureSize): Promise<string> {
  if (!isElement(view)) throw new Error('Nothing to capture');
  const picture = await domToBlob(view, { width, height, scale: 1 });
  return URL.createObjectURL(picture);
}

export const allowsSaving = async (): Promise<boolean> => true;

const fileName = (): string => `wrenfold-${Date.now()}.png`;

/** A browser has no photos of its own: the picture goes to the downloads. */
export async function savePicture(uri: string): Promise<ExportOutcome> {
  const link = document.createElement('a');
  link.href = uri;
  link.download = fileName();
  link.click();
  // The browser reads the picture only after the click.
  setTimeout(() => URL.revokeObjectURL(uri), 60_000);
  return 'downloaded';
}

export const canShare = async (): Promise<boolean> => true;

export async function sharePicture(uri: string, title: string): Promise<ExportOutcome> {
  const picture = new File([await (await fetch(uri)).blob()], fileName(), { type: 'image/png' });
  const content = { files: [picture], title };
  if (!navigator.canShare?.(content)) return savePicture(uri);
  try {
    await navigator.share(content);
  } catch (error) {
    const reason = error instanceof DOMException ? error.name : '';
    // Drawing a picture can take longer than the browser allows a share to follow the press.
    if (reason === 'NotAllowedError') return savePicture(uri);
    // The user closed the choice.
    if (reason !== 'AbortError') throw error;
  }
  URL.revokeObjectURL(uri);
  return 'shared';
}
