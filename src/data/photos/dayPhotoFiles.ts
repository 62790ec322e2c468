import { MAX_SYNC_PHOTO_BYTES, type MediaPrepare } from '@/data/schemas';
import { t } from '@/i18n';
import {
  DAY_PHOTO_FOLDER,
  installedPhotoName,
  isOwnedDayPhoto,
  isPickedPhoto,
  photoUri,
} from './dayPhotoPaths';
import { LocalPhotoUnavailableError } from './photoUnavailable';

type Platform = typeof import('@/platform/files') & typeof import('@/platform/identity');

/** A photo as it is uploaded. */
export interface PhotoUpload {
  base64: string;
  bytes: number;
  sha256: string;
}

export type PhotoDescriptor = Pick<MediaPrepare, 'mediaId' | 'bytes' | 'sha256'>;

const isDescribedBy = ({ bytes, sha256 }: PhotoUpload, descriptor: PhotoDescriptor): boolean =>
  bytes === descriptor.bytes && sha256 === descriptor.sha256;

/** The JPEG files behind the backgrounds of count days. */
export const createDayPhotoFiles = (platform: Platform) => {
  const folder = (): string => photoUri(platform.documentsFolder(), DAY_PHOTO_FOLDER);

  const newFile = (name: string): string => {
    platform.createFolder(folder());
    return photoUri(folder(), `${name}.jpg`);
  };

  /** Copies that this run of the app has made: a form may still hold one that no day has. */
  const ownCopies = new Set<string>();

  /** The uri under which a stored photo can be read now, also when it was stored by another install. */
  const resolveDayPhotoUri = (uri: string): string => {
    const name = installedPhotoName(uri);
    if (name === undefined || platform.fileExists(uri)) return uri;
    const current = photoUri(folder(), name);
    return platform.fileExists(current) ? current : uri;
  };

  const readSyncPhoto = async (storedUri: string): Promise<PhotoUpload> => {
    await platform.filesReady();
    const uri = resolveDayPhotoUri(storedUri);
    if (!platform.fileExists(uri)) throw new LocalPhotoUnavailableError();
    if (platform.fileSize(uri) > MAX_SYNC_PHOTO_BYTES) {
      throw new Error(t('sync.error.photoTooLarge', { megabytes: MAX_SYNC_PHOTO_BYTES / 1024 / 1024 }));
    }
    const bytes = await platform.readBytes(uri);
    return {
      base64: await platform.readBase64(uri),
      bytes: bytes.length,
      sha256: await platform.sha256(bytes),
    };
  };

  const holdsPhoto = async (uri: string, descriptor: PhotoDescriptor): Promise<boolean> => {
    try {
      return isDescribedBy(await readSyncPhoto(uri), descriptor);
    } catch {
      return false; // a file that can't be read is replaced
    }
  };

  return {
    resolveDayPhotoUri,
    readSyncPhoto,

    /** Copies a picked picture into the day-photo folder and returns the copy's uri. */
    keepDayPhoto: async (uri: string, _base64?: string | null): Promise<string> => {
      const digits = Math.random().toString(36).slice(2);
      const copy = newFile(`${Date.now()}-${digits}`);
      ownCopies.add(copy);
      return platform.copyFile(uri, copy);
    },

    /** Deletes the copies that earlier runs of the app made and left behind; those in use stay. */
    discardStrayCopies: async (usedUris: readonly string[]): Promise<void> => {
      // An install may have stored another path to the same file.
      const used = new Set(usedUris.map((uri) => uri.slice(uri.lastIndexOf('/') + 1)));
      for (const name of await platform.fileNames(folder())) {
        const uri = photoUri(folder(), name);
        if (isPickedPhoto(name) && !ownCopies.has(uri) && !used.has(name)) await platform.deleteFile(uri);
      }
    },

    /** Deletes a photo of the day-photo folder; any other file stays. */
    discardDayPhoto: async (uri: string): Promise<void> => {
      if (isOwnedDayPhoto(uri, folder())) await platform.deleteFile(uri);
    },

    /** Stores a downloaded photo once it is what its descriptor says, and returns its uri. */
    saveSyncPhoto: async (base64: string, descriptor: PhotoDescriptor): Promise<string> => {
      const target = newFile(descriptor.mediaId);
      const download = newFile(platform.randomUUID());
      try {
        const written = await platform.writeBase64(download, base64);
        if (!isDescribedBy(await readSyncPhoto(written), descriptor)) {
          throw new Error(t('sync.error.photoUnverified'));
        }
        if (platform.fileExists(target)) {
          if (await holdsPhoto(target, descriptor)) {
            await platform.deleteFile(download);
            return target;
          }
          await platform.deleteFile(target);
        }
        return await platform.moveFile(written, target);
      } catch (error) {
        await platform.deleteFile(download).catch(() => undefined); // the first failure is the one to tell
        throw error;
      }
    },

    hasSyncPhoto: async (uri: string): Promise<boolean> => {
      await platform.filesReady();
      return platform.fileExists(resolveDayPhotoUri(uri));
    },
  };
};
