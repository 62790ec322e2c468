import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import type { DateKey, MatterDay } from '@/core';
import { t } from '@/i18n';
import { Button, Sheet, useWideLayout } from '@/ui';
import { useScreenNeighbours } from '../screenNeighbours';

const ARTWORK_HEIGHT = 250;
const ARTWORK_WIDTH = 512;

export interface ScheduleDayPreviewProps {
  day: MatterDay;
  today: DateKey;
  onClose: () => void;
}

/** A count day that was met in the schedule. */
export const ScheduleDayPreview = ({ day, today, onClose }: ScheduleDayPreviewProps) => {
  const { DayArtwork, openDayPage } = useScreenNeighbours();
  const router = useRouter();
  const wide = useWideLayout();
  const [width, setWidth] = useState(0);

  const openDay = (): void => {
    onClose();
    if (openDayPage && !wide) {
      openDayPage(day.id);
      return;
    }
    // The time makes every request a new one, also for the day that is already open there.
    router.navigate({ pathname: '/days', params: { day: day.id, at: String(Date.now()) } });
  };

  return (
    <Sheet
      visible
      title={t('days.schedule.previewTitle')}
      onClose={onClose}
      footer={<Button onPress={openDay}>{t('days.schedule.open')}</Button>}
    >
      <View
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={{ minHeight: ARTWORK_HEIGHT, alignItems: 'center', justifyContent: 'center' }}
      >
        {width > 0 && (
          <DayArtwork
            day={day}
            width={Math.min(width, ARTWORK_WIDTH)}
            height={ARTWORK_HEIGHT}
            today={today}
            dark={false}
          />
        )}
      </View>
    </Sheet>
  );
};
