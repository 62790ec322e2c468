import { memo } from 'react';
import { Pressable, View, type ViewStyle } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import type { DateKey } from '@/core';
import { dateLabel, t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { maxTextGrowth, radii } from '@/theme';
import { Text } from '@/ui';
import { dayOfMonth } from '../calendar/calendarView';
import { StoodInCircle } from '../calendar/StoodInCircle';
import {
  STRIP_CELL_PADDING,
  STRIP_LABEL_GAP,
  STRIP_LABEL_HEIGHT,
  type StripGeometry,
} from '../calendar/stripCalendarLayout';

interface StripDayProps {
  day: DateKey;
  picked: boolean;
  today: boolean;
  size: number;
  muted?: boolean;
  /** Above 0 while another circle stands in for the picked one. */
  hidden?: SharedValue<number>;
}

/** The circle of one day. */
export const StripDay = ({ day, picked, today, size, muted = false, hidden }: StripDayProps) => {
  const { colors } = usePreferences();
  const circle: ViewStyle = {
    zIndex: 1,
    width: size,
    height: size,
    borderRadius: size / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: picked ? colors.accent : undefined,
  };
  const content = (
    <>
      <Text
        maxFontSizeMultiplier={maxTextGrowth.circle}
        style={{
          fontSize: 17,
          lineHeight: 21,
          fontWeight: '700',
          color: picked ? colors.onAccent : muted ? colors.muted : colors.ink,
        }}
      >
        {dayOfMonth(day)}
      </Text>
      {today && !picked && (
        <View
          style={{
            position: 'absolute',
            bottom: 2,
            width: 3,
            height: 3,
            borderRadius: radii.pill,
            backgroundColor: colors.accent,
          }}
        />
      )}
    </>
  );
  if (!picked || !hidden) return <View style={circle}>{content}</View>;
  return (
    <StoodInCircle hidden={hidden} style={circle}>
      {content}
    </StoodInCircle>
  );
};

export const StripWeekday = ({ day }: { day: DateKey }) => (
  <Text tone="muted" maxFontSizeMultiplier={maxTextGrowth.line} style={{ fontSize: 13, lineHeight: 16 }}>
    {dateLabel(day, { weekday: 'short' })}
  </Text>
);

interface StripCellProps {
  day: DateKey;
  /** Its place from the window's first day. */
  index: number;
  geometry: Pick<StripGeometry, 'vertical' | 'cellWidth' | 'cellHeight' | 'circleSize'>;
  picked: boolean;
  today: boolean;
  /** It lies outside the window, where only a drag brings it into sight. */
  outside: boolean;
  onPress: (day: DateKey) => void;
  onLongPress: () => void;
  onShowCalendar: () => void;
  hidden: SharedValue<number>;
}

export const StripCell = memo((props: StripCellProps) => {
  const { day, index, geometry, picked, today, outside, onPress, onLongPress, onShowCalendar, hidden } =
    props;
  const { vertical, cellWidth, cellHeight, circleSize } = geometry;
  const date = dateLabel(day, { weekday: 'long', month: 'long', day: 'numeric' });
  return (
    <View
      aria-hidden={outside}
      style={{
        position: 'absolute',
        top: vertical ? index * cellHeight : 0,
        start: vertical ? 0 : index * cellWidth,
        width: cellWidth,
        height: cellHeight,
      }}
    >
      <Pressable
        role="button"
        tabIndex={outside ? -1 : 0}
        aria-label={t('schedule.selectDay', { date, today: today ? 'yes' : 'no' })}
        {...selectedState(picked)}
        accessibilityHint={t(vertical ? 'schedule.strip.expandHintSide' : 'schedule.strip.expandHintDown')}
        accessibilityActions={[{ name: 'showCalendar', label: t('schedule.strip.showCalendar') }]}
        onAccessibilityAction={({ nativeEvent }) => {
          if (nativeEvent.actionName === 'showCalendar') onShowCalendar();
        }}
        onPress={() => onPress(day)}
        onLongPress={onLongPress}
        style={{
          flex: 1,
          alignItems: 'center',
          justifyContent: 'center',
          gap: vertical ? 0 : STRIP_LABEL_GAP,
          paddingVertical: vertical ? 0 : STRIP_CELL_PADDING,
        }}
      >
        {/* The label's line is taller than its box; beside a circle right below it has to reach up. */}
        <View style={{ height: STRIP_LABEL_HEIGHT, justifyContent: vertical ? 'flex-end' : 'center' }}>
          <StripWeekday day={day} />
        </View>
        <StripDay day={day} picked={picked} today={today} size={circleSize} hidden={hidden} />
      </Pressable>
    </View>
  );
});
