import { View } from 'react-native';
import { formatClock, t } from '@/i18n';
import { HOUR_HEIGHT, minutesToHeight } from '@/items';
import { usePreferences } from '@/preferences';
import { maxTextGrowth } from '@/theme';
import { Text } from '@/ui';

const HOURS = Array.from({ length: 24 }, (_, hour) => hour);
const LINE = 1.5;
const DOT = 6;
const TIME_LINE = 18;
const LABEL_TOP = 2;

/** Whether the current time would cover a part of an hour's label, and leave the rest of its digits. */
const meetsNow = (hour: number, now: number): boolean => {
  const middle = hour * HOUR_HEIGHT + LABEL_TOP + TIME_LINE / 2;
  return Math.abs(middle - minutesToHeight(now, HOUR_HEIGHT)) < TIME_LINE;
};

interface HourAxisProps {
  width: number;
  /** The minute of the day. */
  now: number;
}

export const HourAxis = ({ width, now }: HourAxisProps) => {
  const { timeFormat } = usePreferences();
  return (
    <View testID="schedule-time-axis" style={{ width, height: 24 * HOUR_HEIGHT }}>
      {HOURS.map((hour) => (
        <Text
          key={hour}
          tone="muted"
          maxFontSizeMultiplier={maxTextGrowth.line}
          style={{
            position: 'absolute',
            top: hour * HOUR_HEIGHT + LABEL_TOP,
            width: width - 4,
            opacity: meetsNow(hour, now) ? 0 : 1,
            fontSize: 13,
            lineHeight: TIME_LINE,
            textAlign: 'right',
          }}
        >
          {formatClock(hour * 60, timeFormat)}
        </Text>
      ))}
    </View>
  );
};

interface CurrentTimeLineProps {
  minute: number;
  startInset: number;
}

/** Crosses every column, whatever days are shown: it names the time and not the day. */
export const CurrentTimeLine = ({ minute, startInset }: CurrentTimeLineProps) => {
  const { colors, timeFormat } = usePreferences();
  const time = formatClock(minute, timeFormat);
  return (
    <View
      testID="current-time-line"
      accessible
      pointerEvents="none"
      aria-label={t('schedule.timeline.currentTime', { time })}
      style={{ position: 'absolute', zIndex: 5, top: minutesToHeight(minute, HOUR_HEIGHT), start: 0, end: 0 }}
    >
      <View
        style={{
          position: 'absolute',
          start: startInset,
          end: 0,
          height: LINE,
          opacity: 0.6,
          backgroundColor: colors.accent,
        }}
      />
      <View
        style={{
          position: 'absolute',
          top: -2,
          start: startInset - DOT / 2,
          width: DOT,
          height: DOT,
          borderRadius: DOT / 2,
          backgroundColor: colors.accent,
        }}
      />
      <Text
        maxFontSizeMultiplier={maxTextGrowth.line}
        style={{
          position: 'absolute',
          top: -TIME_LINE / 2,
          width: startInset - 5,
          fontSize: 13,
          lineHeight: TIME_LINE,
          textAlign: 'right',
          backgroundColor: colors.canvas,
        }}
      >
        {time}
      </Text>
    </View>
  );
};
