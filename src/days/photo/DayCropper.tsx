import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import type { DateKey, DayPhotoFrame, MatterDay } from '@/core';
import { resolveDayPhotoUri } from '@/data';
import { DayArtwork, dayColors } from '@/dayArt';
import { formatNumber, t } from '@/i18n';
import { PhotoImage, photoSize } from '@/platform/photoImage';
import { radii, spacing } from '@/theme';
import { keepLTR, Text } from '@/ui';
import { LabelledSlider } from './LabelledSlider';
import { PhotoFailure } from './PhotoFailure';
import { useCropPan } from './useCropPan';
import type { PictureLoading } from './usePictureLoading';

const MOST_HEIGHT = 370;
const GRID = '#FFFFFF55';
const THIRDS = [1 / 3, 2 / 3];

/** The size of a photo file that no frame tells; `failed` when it can't be read. */
function useMeasuredSize(
  uri: string | null,
  key: string,
  onMeasured: (frame: Partial<DayPhotoFrame>) => void,
) {
  const [failedKey, setFailedKey] = useState('');
  const measured = useEffectEvent(onMeasured);
  useEffect(() => {
    if (!uri) return;
    let current = true;
    photoSize(uri).then(
      (size) => {
        if (current) measured(size);
      },
      () => {
        if (current) setFailedKey(key);
      },
    );
    return () => {
      current = false;
    };
  }, [uri, key]);
  return failedKey === key;
}

const GridLines = ({ width, height, across }: { width: number; height: number; across: boolean }) =>
  THIRDS.map((share) => {
    const line: ViewStyle = across
      ? { left: 0, top: height * share, width, height: 1 }
      : { left: width * share, top: 0, width: 1, height };
    return <View key={share} style={{ position: 'absolute', backgroundColor: GRID, ...line }} />;
  });

interface DayCropperProps {
  day: MatterDay;
  frame: DayPhotoFrame;
  today: DateKey;
  width: number;
  photo: PictureLoading;
  onChange: (fields: Partial<DayPhotoFrame>) => void;
}

/** Places a day's photo behind its texts. Nothing is cut: every drawing of the day takes the same frame. */
export const DayCropper = ({ day, frame, today, width, photo, onChange }: DayCropperProps) => {
  const box = { width, height: Math.min(MOST_HEIGHT, width * 1.04) };
  const uri = day.photoUri && resolveDayPhotoUri(day.photoUri);
  const isMeasured = frame.width > 0 && frame.height > 0;
  const isUnreadable = useMeasuredSize(isMeasured ? null : uri, photo.key, onChange);
  const pan = useCropPan(frame, box, isMeasured && photo.isReady, onChange);
  const failure = photo.hasFailed
    ? t('days.photo.loadFailed')
    : isUnreadable && !isMeasured
      ? t('days.photo.openFailed')
      : null;
  return (
    <View style={{ gap: spacing.md }}>
      <GestureDetector gesture={pan.gesture} touchAction="none">
        <View
          role="img"
          aria-label={t('days.photo.cropA11y')}
          style={[
            keepLTR,
            box,
            {
              alignSelf: 'center',
              borderRadius: radii.container,
              overflow: 'hidden',
              backgroundColor: dayColors(day).background,
            },
          ]}
        >
          <View style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]}>
            {uri && (
              <Animated.View key={photo.key} style={[{ position: 'absolute', left: 0, top: 0 }, pan.style]}>
                <PhotoImage
                  uri={uri}
                  blur={day.blur * Math.min(box.width / 345, box.height / 354)}
                  onLoad={photo.onReady}
                  onError={photo.onError}
                  style={{ position: 'absolute', width: '100%', height: '100%' }}
                />
              </Animated.View>
            )}
            <View style={[StyleSheet.absoluteFill, { backgroundColor: '#000000', opacity: day.overlay }]} />
            <GridLines {...box} across={false} />
            <DayArtwork day={day} today={today} {...box} backgroundVisible={false} />
            <GridLines {...box} across />
          </View>
        </View>
      </GestureDetector>
      <Text variant="bodySmall" tone="muted">
        {t('days.photo.cropHint')}
      </Text>
      {failure && <PhotoFailure text={failure} retryLabel={t('days.photo.retry')} onRetry={photo.tryAgain} />}
      <LabelledSlider
        title={t('days.photo.zoom', {
          scale: formatNumber(frame.scale, { minimumFractionDigits: 2, maximumFractionDigits: 2 }),
        })}
        label={t('days.photo.zoomSlider')}
        min={1}
        max={3}
        value={frame.scale}
        onChange={(scale) => onChange({ scale })}
      />
      <LabelledSlider
        title={t('days.photo.horizontal')}
        label={t('days.photo.horizontalSlider')}
        min={-1}
        max={1}
        value={frame.x}
        onChange={(x) => onChange({ x })}
      />
      <LabelledSlider
        title={t('days.photo.vertical')}
        label={t('days.photo.verticalSlider')}
        min={-1}
        max={1}
        value={frame.y}
        onChange={(y) => onChange({ y })}
      />
    </View>
  );
};
