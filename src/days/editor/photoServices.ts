import { discardDayPhoto, keepDayPhoto } from '@/data';
import * as keyValue from '@/platform/keyValue';
import { pickPhoto, preparePhoto } from '@/platform/photoPicker';
import { discardTemporaryFile } from '@/platform/temporaryFiles';
import type { PhotoServices } from './photoPicks';
import { createPickJournal } from './pickJournal';

export const pickJournal = createPickJournal(keyValue);

export const photoServices: PhotoServices = {
  pickPhoto,
  preparePhoto,
  keepPhoto: keepDayPhoto,
  discardPhoto: discardDayPhoto,
  discardTemporaryFile,
  journal: pickJournal,
};
