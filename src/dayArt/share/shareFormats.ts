import { t } from '@/i18n';

/** The sizes of share pictures in pixels, in the order in which they are offered. */
export const shareFormats = {
  story: { label: t('days.share.format.story'), width: 1080, height: 1920 },
  feed: { label: t('days.share.format.feed'), width: 1080, height: 1350 },
  square: { label: t('days.share.format.square'), width: 1080, height: 1080 },
} as const;

export type ShareFormat = keyof typeof shareFormats;

export const shareFormatKeys: readonly ShareFormat[] = ['story', 'feed', 'square'];
