import { useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { DateKey, MatterDay } from '@/core';
import { DayArtwork } from '@/dayArt';
import { formatNumber, t } from '@/i18n';
import { spacing } from '@/theme';
import type { PhotoEffects } from '../editor/dayEditorFlow';
import { LabelledSlider } from './LabelledSlider';
import { PhotoFailure } from './PhotoFailure';
import type { PictureLoading } from './usePictureLoading';

/** What the sheet shows besides the picture. */
const AROUND = 360;

interface DayPhotoEffectsProps {
  /** With the effects as they are being chosen. */
  day: MatterDay;
  today: DateKey;
  width: number;
  photo: PictureLoading;
  onChange: (effects: Partial<PhotoEffects>) => void;
}

/** Blur and shade of a day's photo, over the day itself. */
export const DayPhotoEffects = ({ day, today, width, photo, onChange }: DayPhotoEffectsProps) => {
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const free = window.height - insets.top - insets.bottom - AROUND;
  const drawn = Math.min(width, Math.max(120, free / 1.04));
  return (
    <View style={{ gap: spacing.md }}>
      <View role="img" aria-label={t('days.photo.effectsA11y')} style={{ alignSelf: 'center' }}>
        <DayArtwork
          key={photo.key}
          day={day}
          today={today}
          width={drawn}
          height={drawn * 1.04}
          onImageReady={photo.onReady}
          onImageError={photo.onError}
        />
      </View>
      <LabelledSlider
        title={`${t('days.photo.blur')} ${formatNumber(day.blur, { minimumFractionDigits: 1, maximumFractionDigits: 1 })}`}
        label={t('days.photo.blurSlider')}
        min={0}
        max={20}
        step={0.1}
        value={day.blur}
        onChange={(blur) => onChange({ blur })}
      />
      <LabelledSlider
        title={`${t('days.photo.overlay')} ${formatNumber(Math.round(day.overlay * 100) / 100, { style: 'percent' })}`}
        label={t('days.photo.overlaySlider')}
        min={0.25}
        max={0.8}
        step={0.01}
        value={day.overlay}
        onChange={(overlay) => onChange({ overlay })}
      />
      {photo.hasFailed && (
        <PhotoFailure
          text={t('days.photo.loadFailed')}
          retryLabel={t('days.photo.retry')}
          onRetry={photo.tryAgain}
        />
      )}
    </View>
  );
};
