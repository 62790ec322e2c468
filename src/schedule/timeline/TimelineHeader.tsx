import { type PropsWithChildren, type ReactNode, useMemo } from 'react';
import { Pressable, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { DateKey } from '@/core';
import { dateLabel, t } from '@/i18n';
import { feedback } from '@/platform/feedback';
import { selectedState } from '@/platform/selectedState';
import { maxTextGrowth, minTouchTarget } from '@/theme';
import { GuideTarget, outOfReach, Text } from '@/ui';
import { isIgnoredUntil, PRESS_BLOCK } from '../pressBlock';
import { useStableCallback } from '../useStableCallback';
import { TimelineTrack, type TrackFrame } from './TimelineTrack';

/** The height of the wide timeline's day headers. */
export const WIDE_LABEL_HEIGHT = 44;

const PULL_START = 10;
const PULL_ABANDON = 12;

/** What the day headers of a wide window do. */
export interface WeekHeader {
  today: DateKey;
  onSelect: (day: DateKey) => void;
  onExpand: () => void;
  /** The headers stand in for the date strip. */
  stripTarget: boolean;
  /** Shows more days, or fewer. */
  onDayCount: (more: boolean) => void;
}

interface DayTextProps {
  day: DateKey;
  selected: boolean;
}

const DayText = ({ day, selected }: DayTextProps) => (
  <Text
    tone={selected ? 'ink' : 'muted'}
    numberOfLines={1}
    maxFontSizeMultiplier={maxTextGrowth.line}
    style={{ fontSize: 13, lineHeight: 18, fontWeight: selected ? '700' : '500' }}
  >
    {t('schedule.timeline.dayHeader', {
      weekday: dateLabel(day, { weekday: 'short' }),
      day: dateLabel(day, { day: 'numeric' }),
    })}
  </Text>
);

interface WeekDayHeaderProps extends DayTextProps {
  width: number;
  today: boolean;
  visible: boolean;
  onPress: () => void;
  onLongPress: () => void;
  onDayCount: (more: boolean) => void;
}

/** A day's header in a wide window. */
export const WeekDayHeader = (props: WeekDayHeaderProps) => {
  const { day, width, selected, today, visible, onPress, onLongPress, onDayCount } = props;
  const actions: Record<string, () => void> = {
    showCalendar: onLongPress,
    moreDays: () => onDayCount(true),
    fewerDays: () => onDayCount(false),
  };
  return (
    <Pressable
      {...(visible ? null : outOfReach)}
      role="button"
      aria-label={t('schedule.selectDay', {
        date: dateLabel(day, { weekday: 'long', month: 'long', day: 'numeric' }),
        today: today ? 'yes' : 'no',
      })}
      {...selectedState(selected)}
      accessibilityActions={[
        { name: 'showCalendar', label: t('schedule.strip.showCalendar') },
        { name: 'moreDays', label: t('schedule.timeline.moreDays') },
        { name: 'fewerDays', label: t('schedule.timeline.fewerDays') },
      ]}
      onAccessibilityAction={({ nativeEvent }) => actions[nativeEvent.actionName]?.()}
      onPress={onPress}
      onLongPress={onLongPress}
      style={{ width, height: WIDE_LABEL_HEIGHT, alignItems: 'center', justifyContent: 'center' }}
    >
      <DayText day={day} selected={selected} />
    </Pressable>
  );
};

interface PullProps {
  onPull: () => void;
  pulledUntil: SharedValue<number>;
}

/** A pull down on the headers brings the calendar. */
const PullDown = ({ onPull, pulledUntil, children }: PropsWithChildren<PullProps>) => {
  const pull = useStableCallback(onPull);
  const gesture = useMemo(
    () =>
      Gesture.Pan()
        .maxPointers(1)
        .activeOffsetY(PULL_START)
        .failOffsetX([-PULL_ABANDON, PULL_ABANDON])
        .onStart(() => {
          'worklet';
          scheduleOnRN(pull);
        })
        .onEnd(() => {
          'worklet';
          // The finger that lifts would press the header below it.
          pulledUntil.set(Date.now() + PRESS_BLOCK);
        }),
    [pull, pulledUntil],
  );
  return (
    <GestureDetector gesture={gesture} touchAction="none">
      <View>{children}</View>
    </GestureDetector>
  );
};

interface TimelineHeaderProps {
  frame: TrackFrame;
  startInset: number;
  columns: readonly { date: DateKey; visible: boolean }[];
  selected: DateKey;
  corner: ReactNode;
  header?: WeekHeader;
  isPressBlocked: () => boolean;
  onDay: (day: DateKey) => void;
}

/** The names of the timeline's days. */
export const TimelineHeader = (props: TimelineHeaderProps) => {
  const { frame, startInset, columns, selected, corner, header, isPressBlocked, onDay } = props;
  const pulledUntil = useSharedValue(0);
  const unlessBlocked = (action: () => void) => () => {
    if (!isPressBlocked() && !isIgnoredUntil(pulledUntil.get())) action();
  };
  const cells = columns.map(({ date, visible }) =>
    header ? (
      <WeekDayHeader
        key={date}
        day={date}
        width={frame.columnWidth}
        selected={date === selected}
        today={date === header.today}
        visible={visible}
        onPress={unlessBlocked(() => {
          if (date !== selected) feedback.tick();
          header.onSelect(date);
        })}
        onLongPress={unlessBlocked(() => {
          feedback.longPress();
          header.onExpand();
        })}
        onDayCount={header.onDayCount}
      />
    ) : (
      <Pressable
        key={date}
        {...(visible ? null : outOfReach)}
        role="button"
        aria-label={t('schedule.timeline.openDayList', {
          day: dateLabel(date, { weekday: 'long', month: 'long', day: 'numeric' }),
        })}
        onPress={unlessBlocked(() => onDay(date))}
        style={{
          width: frame.columnWidth,
          minHeight: minTouchTarget,
          alignItems: 'center',
          justifyContent: 'center',
        }}
      >
        <DayText day={date} selected={date === selected} />
      </Pressable>
    ),
  );
  const track = (
    <TimelineTrack frame={frame} row="date">
      {cells}
    </TimelineTrack>
  );
  const row = (
    <View style={{ flexDirection: 'row', minHeight: WIDE_LABEL_HEIGHT }}>
      <View style={{ width: startInset }}>{corner}</View>
      {header?.stripTarget ? (
        <GuideTarget id="schedule.strip" style={{ flex: 1, flexDirection: 'row' }}>
          {track}
        </GuideTarget>
      ) : (
        track
      )}
    </View>
  );
  return header ? (
    <PullDown onPull={header.onExpand} pulledUntil={pulledUntil}>
      {row}
    </PullDown>
  ) : (
    row
  );
};
