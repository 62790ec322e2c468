import type { DayPhotoFrame } from '@/core';
import { t } from '@/i18n';
import type { PickedPhoto, PreparedPhoto } from '@/platform/photoPicker';
import { AppError } from '@/ui';

/** What picking a photo needs of the phone. */
export interface PhotoServices {
  pickPhoto(): Promise<PickedPhoto | null>;
  preparePhoto(photo: PickedPhoto, longEdge: number): Promise<PreparedPhoto>;
  keepPhoto(uri: string, base64?: string | null): Promise<string>;
  discardPhoto(uri: string): void | Promise<void>;
  discardTemporaryFile(uri: string): void;
}

export interface DayPhoto {
  photoUri: string;
  photoFrame: DayPhotoFrame;
}

const LONG_EDGE = 1600;

/** How a photo lies that no one has placed. */
export const unplaced: DayPhotoFrame = { width: 0, height: 0, scale: 1, x: 0, y: 0 };

/** The photos that one run of the editor copied into the app; those that no saved day has are deleted again. */
export const createPhotoPicks = (services: PhotoServices) => {
  const unsaved = new Set<string>();

  const discard = async (uri: string): Promise<void> => {
    if (!unsaved.delete(uri)) return;
    try {
      await services.discardPhoto(uri);
    } catch {
      // The next run of the app deletes it.
    }
  };

  return {
    /** Lets the user pick a photo; null when they don't. */
    async pick(): Promise<DayPhoto | null> {
      const picked = await services.pickPhoto();
      if (!picked) return null;
      const prepared = await services.preparePhoto(picked, LONG_EDGE);
      try {
        if (!prepared.base64) throw new AppError(t('days.editor.photoUnreadable'));
        const photoUri = await services.keepPhoto(prepared.uri, prepared.base64);
        unsaved.add(photoUri);
        const { width, height } = prepared;
        return { photoUri, photoFrame: { ...unplaced, width, height } };
      } finally {
        services.discardTemporaryFile(prepared.uri);
      }
    },
    discard,
    /** A saved day has the photo now. */
    saved: (uri: string): void => void unsaved.delete(uri),
    discardAllBut(uri: string | null): void {
      for (const other of [...unsaved]) if (other !== uri) void discard(other);
    },
  };
};
