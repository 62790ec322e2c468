import { Directory, File, Paths } from 'expo-file-system';
import { requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';
import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { PixelRatio, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

export interface PictureSize {
  width: number;
  height: number;
}

/** What came of a picture: the browser may only be able to download it. */
export type ExportOutcome = 'saved' | 'shared' | 'downloaded';

/** The pixels in one unit of the layout: a view of `width / unit` is captured sharp at a width of `width`. */
export const pictureUnit = (): number => PixelRatio.get();

const folder = () => new Directory(Paths.cache, 'shared-pictures');

/**
 * Deletes the pictures handed to other apps. They may read one long after the choice among them has closed, so
 * that it stays until the next picture or the next start.
 */
export const clearSharedPictures = (): void => {
  const pictures = folder();
  if (pictures.exists) pictures.delete();
};

/** Draws a view into a PNG of exactly the size, and returns its address. */
export const capturePicture = (view: View, { width, height }: PictureSize): Promise<string> =>
  captureRef(view, { format: 'png', width, height, result: 'tmpfile' });

export const allowsSaving = async (): Promise<boolean> => (await requestPermissionsAsync(true)).granted;

/** Adds a picture to the phone's photos. */
export async function savePicture(uri: string): Promise<ExportOutcome> {
  try {
    await saveToLibraryAsync(uri);
    return 'saved';
  } finally {
    new File(uri).delete();
  }
}

export const canShare = (): Promise<boolean> => isAvailableAsync();

/** Offers a picture to the other apps. */
export async function sharePicture(uri: string, title: string): Promise<ExportOutcome> {
  clearSharedPictures();
  const pictures = folder();
  pictures.create({ intermediates: true, idempotent: true });
  const picture = new File(uri);
  await picture.move(pictures);
  await shareAsync(picture.uri, { mimeType: 'image/png', UTI: 'public.png', dialogTitle: title });
  return 'shared';
}
