import { View } from 'react-native';
import type { DateKey, MatterDay } from '@/core';
import { DayArtwork } from '@/dayArt';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { PressableOpacity } from '@/ui';
import { PhotoFailure } from '../photo/PhotoFailure';
import type { PictureLoading } from '../photo/usePictureLoading';

const HEIGHT = 156;

interface InlinePreviewProps {
  day: MatterDay;
  today: DateKey;
  width: number;
  photo: PictureLoading;
  /** Stands in place of a count that makes no sense yet. */
  message?: string;
  disabled: boolean;
  onPress: () => void;
}

/** The day above its fields, as it changes; a tap shows all its forms. */
export const InlinePreview = ({ photo, message, disabled, onPress, ...artwork }: InlinePreviewProps) => (
  <View style={{ gap: spacing.xs, alignItems: 'center' }}>
    <PressableOpacity
      role="button"
      aria-label={t('days.editor.previewA11y')}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
    >
      <DayArtwork
        key={photo.key}
        {...artwork}
        height={HEIGHT}
        variant="customize"
        previewMessage={message}
        onImageReady={photo.onReady}
        onImageError={photo.onError}
      />
    </PressableOpacity>
    {photo.hasFailed && <PreviewFailure photo={photo} />}
  </View>
);

export const PreviewFailure = ({ photo }: { photo: PictureLoading }) => (
  <PhotoFailure
    text={t('days.editor.previewPhotoFailed')}
    retryLabel={t('days.editor.retryPreview')}
    onRetry={photo.tryAgain}
  />
);
