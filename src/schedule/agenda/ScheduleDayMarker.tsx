import { useState } from 'react';
import type { MatterDay } from '@/core';
import { DayBackground, dayColors, photoTextStyle } from '@/dayArt';
import { t } from '@/i18n';
import { maxTextGrowth } from '@/theme';
import { PressableOpacity, Text } from '@/ui';

const FULL = { height: 32, radius: 12, paddingHorizontal: 10, paddingVertical: 8, lineHeight: 16 };
const COMPACT = { height: 22, radius: 8, paddingHorizontal: 6, paddingVertical: 4, lineHeight: 14 };

interface ScheduleDayMarkerProps {
  day: MatterDay;
  onPress: () => void;
  compact?: boolean;
}

/** The chip of a count day on its day. */
export const ScheduleDayMarker = ({ day, onPress, compact = false }: ScheduleDayMarkerProps) => {
  const [size, setSize] = useState({ width: 160, height: 32 });
  const { background, text } = dayColors(day);
  const form = compact ? COMPACT : FULL;
  return (
    <PressableOpacity
      role="button"
      aria-label={t('days.schedule.markerA11y', { title: day.title })}
      hitSlop={6}
      onPress={onPress}
      onLayout={({ nativeEvent }) => {
        const { width, height } = nativeEvent.layout;
        setSize({ width, height });
      }}
      style={{
        minHeight: form.height,
        justifyContent: 'center',
        overflow: 'hidden',
        borderRadius: form.radius,
        paddingHorizontal: form.paddingHorizontal,
        paddingVertical: form.paddingVertical,
        backgroundColor: background,
      }}
    >
      <DayBackground day={day} {...size} />
      <Text
        userContent
        numberOfLines={1}
        // In the timeline it stands on the grid.
        maxFontSizeMultiplier={compact ? maxTextGrowth.line : undefined}
        style={{
          ...photoTextStyle(day, 1),
          fontSize: 11,
          lineHeight: form.lineHeight,
          fontWeight: '600',
          color: text,
        }}
      >
        {day.title}
      </Text>
    </PressableOpacity>
  );
};
