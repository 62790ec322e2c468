import { type ShareFormat, shareFormatKeys } from '@/dayArt';
import { t } from '@/i18n';

export type PreviewTab = 'list' | 'detail' | 'share';

const tabs: readonly PreviewTab[] = ['list', 'detail', 'share'];

export const previewTabOptions = () => tabs.map((value) => ({ value, label: t(`days.preview.${value}`) }));

export const previewFormatOptions = (): { value: ShareFormat; label: string }[] =>
  shareFormatKeys.map((value) => ({ value, label: t(`days.preview.format.${value}`) }));
