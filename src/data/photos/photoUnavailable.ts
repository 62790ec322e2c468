import { t } from '@/i18n';

/** A day photo whose file is not on this device. */
export class LocalPhotoUnavailableError extends Error {
  override name = 'LocalPhotoUnavailableError';

  constructor() {
    super(t('sync.error.photoUnavailable'));
  }
}
