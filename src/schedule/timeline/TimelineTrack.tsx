import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import Animated from 'react-native-reanimated';
import { clipped } from '@/platform/clipped';
import type { DatePager } from '../strip/useDatePager';

/** What the timeline's rows share, so that they move as one. */
export interface TrackFrame {
  /** The number of days shown. */
  count: number;
  columnWidth: number;
  style: DatePager['style'];
}

interface TimelineTrackProps {
  frame: TrackFrame;
  /** Which of the timeline's rows it is. */
  row: 'date' | 'all-day' | 'body';
}

/** A row of day columns: the shown days with a page of days on either side. */
export const TimelineTrack = ({ frame, row, children }: PropsWithChildren<TimelineTrackProps>) => {
  const pageWidth = frame.count * frame.columnWidth;
  return (
    <View testID={`schedule-${row}-viewport`} style={[{ flex: 1 }, clipped]}>
      <Animated.View
        testID={`schedule-${row}-track`}
        style={[{ flexDirection: 'row', width: 3 * pageWidth, marginStart: -pageWidth }, frame.style]}
      >
        {children}
      </Animated.View>
    </View>
  );
};
