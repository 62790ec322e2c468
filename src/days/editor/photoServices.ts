import { discardDayPhoto, keepDayPhoto } from '@/data';
import { pickPhoto, preparePhoto } from '@/platform/photoPicker';
import { discardTemporaryFile } from '@/platform/temporaryFiles';
import type { PhotoServices } from './photoPicks';

export const photoServices: PhotoServices = {
  pickPhoto,
  preparePhoto,
  keepPhoto: keepDayPhoto,
  discardPhoto: discardDayPhoto,
  discardTemporaryFile,
};
