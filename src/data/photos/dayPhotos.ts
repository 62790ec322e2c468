import * as files from '@/platform/files';
import * as identity from '@/platform/identity';
import { createDayPhotoFiles } from './dayPhotoFiles';

export const {
  discardDayPhoto,
  discardStrayCopies,
  hasSyncPhoto,
  keepDayPhoto,
  readSyncPhoto,
  resolveDayPhotoUri,
  saveSyncPhoto,
} = createDayPhotoFiles({ ...files, ...identity });
