import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import type { DateKey, MatterDay } from '@/core';
import { DayArtwork } from '@/dayArt';
import { t } from '@/i18n';
import { Button, Sheet, useWideLayout } from '@/ui';

const ARTWORK_HEIGHT = 250;
const ARTWORK_WIDTH = 512;

interface ScheduleDayPreviewProps {
  day: MatterDay;
  today: DateKey;
  onClose: () => void;
}

/** A count day that was met in the schedule. */
export const ScheduleDayPreview = ({ day, today, onClose }: ScheduleDayPreviewProps) => {
  const router = useRouter();
  const wide = useWideLayout();
  const [width, setWidth] = useState(0);

  const openDay = (): void => {
    onClose();
    if (wide) {
      // The time makes every request a new one, also for the day that is already open there.
      router.navigate({ pathname: '/days', params: { day: day.id, at: String(Date.now()) } });
    } else {
      // With the list beneath it, also when that was never shown.
      router.push(
        { pathname: '/days/[id]', params: { id: day.id, fromSchedule: '1' } },
        { withAnchor: true },
      );
    }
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
          />
        )}
      </View>
    </Sheet>
  );
};
