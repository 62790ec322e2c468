import { memo } from 'react';
import { Pressable, View, type ViewStyle } from 'react-native';
import type { DerivedValue } from 'react-native-reanimated';
import type { DateKey } from '@/core';
import { dateLabel, t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { maxTextGrowth } from '@/theme';
import { Text } from '@/ui';
import { dayOfMonth, monthOf } from './calendarView';
import { StoodInCircle } from './StoodInCircle';
import { DAY_CIRCLE } from './stripCalendarLayout';

const DOT = 4;
const RING = 1.5;

interface DayCellProps {
  day: DateKey;
  /** The month of the page. */
  month: DateKey;
  selected: boolean;
  today: boolean;
  /** The day that is being typed. */
  target: boolean;
  events: boolean;
  width: number;
  height: number;
  /** Above 0 while the selected day's circle travels between the strip and the grid. */
  hidden?: DerivedValue<number>;
  onPress: (day: DateKey) => void;
}

export const DayCell = memo((props: DayCellProps) => {
  const { day, month, selected, today, target, events, width, height, hidden, onPress } = props;
  const { colors } = usePreferences();
  const outside = monthOf(day) !== month;
  const ring = !selected && (today || target) && !outside;
  const date = dateLabel(day, { weekday: 'long', month: 'long', day: 'numeric', year: 'numeric' });
  const answer = (value: boolean) => (value ? 'yes' : 'no');
  const circle: ViewStyle = {
    width: DAY_CIRCLE,
    height: DAY_CIRCLE,
    borderRadius: DAY_CIRCLE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: ring ? RING : 0,
    borderColor: colors.ink,
    backgroundColor: selected ? colors.accent : target ? colors.accentSoft : undefined,
  };
  const content = (
    <>
      <Text
        maxFontSizeMultiplier={maxTextGrowth.circle}
        style={{
          fontSize: 16,
          lineHeight: 20,
          fontWeight: selected || ring ? '700' : outside ? '500' : '600',
          color: selected ? colors.onAccent : outside ? colors.muted : colors.ink,
          opacity: outside && !selected ? 0.55 : 1,
        }}
      >
        {dayOfMonth(day)}
      </Text>
      {events && !outside && (
        <View
          style={{
            position: 'absolute',
            bottom: 4 - DOT / 2 - (ring ? RING : 0),
            width: DOT,
            height: DOT,
            borderRadius: DOT / 2,
            backgroundColor: selected ? colors.onAccent : colors.muted,
          }}
        />
      )}
    </>
  );
  return (
    <Pressable
      role="button"
      aria-label={t('schedule.calendar.dayA11y', { date, today: answer(today), events: answer(events) })}
      {...selectedState(selected)}
      onPress={() => onPress(day)}
      style={{ width, height, alignItems: 'center', justifyContent: 'center' }}
    >
      {selected && hidden ? (
        <StoodInCircle hidden={hidden} style={circle}>
          {content}
        </StoodInCircle>
      ) : (
        <View style={circle}>{content}</View>
      )}
    </Pressable>
  );
});
