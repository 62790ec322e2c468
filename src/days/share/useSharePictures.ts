import type { MatterDay } from '@/core';
import { t } from '@/i18n';
import { usePictureLoading } from '../photo/usePictureLoading';

/** The pictures of a day's share image; those that it hasn't are there at once. */
export function useSharePictures({ photoUri, decoration = 'none', appearance }: MatterDay) {
  const photo = usePictureLoading(photoUri);
  const ornament = usePictureLoading(`${decoration} ${appearance} ${photoUri !== null}`);
  const logo = usePictureLoading('logo');
  const failure = photo.hasFailed
    ? t('days.share.photoFailed')
    : ornament.hasFailed
      ? t('days.share.decorationFailed')
      : logo.hasFailed
        ? t('days.share.logoFailed')
        : '';
  return {
    photo,
    ornament,
    logo,
    failure,
    areReady: (!photoUri || photo.isReady) && (decoration === 'none' || ornament.isReady) && logo.isReady,
    tryAgain: () => {
      for (const picture of [photo, ornament, logo]) picture.tryAgain();
    },
  };
}
