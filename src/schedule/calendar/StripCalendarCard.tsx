import { useDeferredValue, useEffect, useMemo, useRef, useState } from 'react';
import { View, type ViewStyle } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedReaction, useAnimatedStyle, useDerivedValue } from 'react-native-reanimated';
import { type DateKey, dayDifference } from '@/core';
import { followKeyboardTop } from '@/platform/keyboard';
import { usePreferences } from '@/preferences';
import { maxTextGrowth } from '@/theme';
import { flipX, outOfReach, Text } from '@/ui';
import { useStableCallback } from '../useStableCallback';
import { CalendarGrid } from './CalendarGrid';
import { CalendarTitleRow, GoToDateRow, titleOf } from './CalendarTitleRow';
import { dayOfMonth, MONTH_ROWS, monthGrid, monthOf, rowOf } from './calendarView';
import { Weekdays } from './DayPage';
import { GRABBER_ZONE, type StripCalendarLayout } from './stripCalendarLayout';
import { travellingCircle } from './travellingCircle';
import { useCardGestures } from './useCardGestures';
import { rowsAboveKeyboard, useGoToDate } from './useGoToDate';
import type { StripCalendar } from './useStripCalendar';

/** The card's length beyond its travel, for pulling it on. */
const EXTRA = 40;
const RADIUS = 28;
const FULLY_OPEN = 0.999;

interface StripCalendarCardProps {
  calendar: StripCalendar;
  selected: DateKey;
  /** The strip's first day as it shows now. */
  stripFirst: DateKey;
  hasEvents: (day: DateKey) => boolean;
  /** The first and the last day that the views show, for a pinned card. */
  shown?: readonly [first: DateKey, last: DateKey];
}

/** The month calendar that grows out of the date strip. */
export const StripCalendarCard = ({ calendar, ...props }: StripCalendarCardProps) => {
  // A card that is still hidden in the strip is drawn in the pauses after what shows.
  const isDrawn = useDeferredValue(true, calendar.pinned);
  return isDrawn && calendar.layout && <OpenedCard {...props} calendar={calendar} layout={calendar.layout} />;
};

interface OpenedCardProps extends StripCalendarCardProps {
  layout: StripCalendarLayout;
}

const OpenedCard = ({ calendar, layout, selected, stripFirst, hasEvents, shown }: OpenedCardProps) => {
  const { colors } = usePreferences();
  const { progress, open, pinned, reduced, editing, view, month, weekStart, letGo } = calendar;
  const { vertical, width, height, travel, stripExtent } = layout;

  const stripIndex = dayDifference(stripFirst, selected);
  const showsMonth = view.level === 'day' && month === monthOf(selected);
  const gridIndex = useMemo(
    () => (showsMonth ? monthGrid(month, weekStart).indexOf(selected) : -1),
    [showsMonth, month, weekStart, selected],
  );
  const travels = !reduced && !pinned && stripIndex >= 0 && stripIndex <= 6 && gridIndex >= 0;
  const focusRow = Math.max(0, rowOf(month, weekStart, selected));

  // Another layout of the window draws the card anew, and the gestures of the old one never end.
  useEffect(() => letGo, [letGo]);

  const container = useRef<View>(null);
  const [keyboardOffset, setKeyboardOffset] = useState<number | null>(null);
  useEffect(
    () =>
      followKeyboardTop((top) => {
        if (top === null) setKeyboardOffset(null);
        else container.current?.measureInWindow((_x, y) => setKeyboardOffset(top - y));
      }),
    [],
  );
  const typing = useGoToDate(calendar, focusRow);
  const fitted = editing
    ? rowsAboveKeyboard(layout, keyboardOffset, typing.wantedRow)
    : { rows: MONTH_ROWS, scrolled: 0 };

  const choose = useStableCallback((day: DateKey) => {
    if (!calendar.isPressBlocked()) calendar.closeTo(day);
  });
  const pick = useStableCallback((item: string) => {
    if (!calendar.isPressBlocked()) calendar.pick(item);
  });
  const gesture = useCardGestures(calendar, layout);

  // The window opens over a content that stays where it is on the screen.
  const windowStyle = useAnimatedStyle(() => {
    const shift = travel * progress.get() - (travel + EXTRA);
    return {
      opacity: progress.get() > 0 ? 1 : 0,
      transform: [vertical ? { translateX: shift * flipX } : { translateY: shift }],
    };
  });
  const groundStyle = useAnimatedStyle(() => {
    const shift = stripExtent + travel + EXTRA - travel * progress.get();
    return { transform: [vertical ? { translateX: shift * flipX } : { translateY: shift }] };
  });
  const contentStyle = useAnimatedStyle(() => {
    const shift = travel + EXTRA - travel * progress.get();
    return { transform: [vertical ? { translateX: shift * flipX } : { translateY: shift }] };
  });
  const headingStyle = useAnimatedStyle(() => {
    const opened = progress.get();
    const shown = opened >= FULLY_OPEN ? 1 : Math.min(1, Math.max(0, (opened - 0.15) / 0.35));
    return { opacity: shown, transform: [{ translateY: reduced ? 0 : -8 * (1 - shown) }] };
  });
  const grabberStyle = useAnimatedStyle(() => {
    const opened = progress.get();
    return { opacity: opened >= FULLY_OPEN ? 1 : Math.min(1, Math.max(0, (opened - 0.6) / 0.4)) };
  });

  const ghostActive = useDerivedValue<number>(() =>
    travels && progress.get() > 0 && progress.get() < FULLY_OPEN ? 1 : 0,
  );
  const { travelling } = calendar;
  useAnimatedReaction(
    () => ghostActive.get(),
    (active) => travelling.set(active),
  );
  const ghostStyle = useAnimatedStyle(() => {
    const { x, y, size } = travellingCircle(layout, stripIndex, Math.max(0, gridIndex), progress.get());
    return {
      opacity: ghostActive.get(),
      width: size,
      height: size,
      borderRadius: size / 2,
      transform: [{ translateX: x * flipX }, { translateY: y }],
    };
  });

  const size: ViewStyle = vertical ? { width: width + EXTRA, height } : { width, height: height + EXTRA };
  const corners: ViewStyle = vertical
    ? { borderTopEndRadius: RADIUS, borderBottomEndRadius: RADIUS }
    : { borderBottomStartRadius: RADIUS, borderBottomEndRadius: RADIUS };
  const place: ViewStyle = pinned
    ? { width, height: height - GRABBER_ZONE }
    : { position: 'absolute', top: 0, start: 0, ...size };
  const weekdaysPlace: ViewStyle = {
    position: 'absolute',
    top: layout.weekdaysTop,
    start: 0,
    width,
    height: layout.gridTop - layout.weekdaysTop,
  };

  return (
    <View ref={container} pointerEvents="box-none" style={[place, { overflow: 'hidden' }]}>
      <Animated.View
        {...(open && !pinned && { role: 'dialog', 'aria-modal': true, 'aria-label': titleOf(view).label })}
        onAccessibilityEscape={calendar.close}
        {...(open ? null : outOfReach)}
        style={[
          { position: 'absolute', top: 0, start: 0, ...size, overflow: 'hidden' },
          !pinned && corners,
          windowStyle,
        ]}
      >
        <Animated.View
          style={[
            { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, backgroundColor: colors.canvas },
            groundStyle,
          ]}
        />
        <GestureDetector gesture={gesture} touchAction="none">
          <Animated.View style={[{ width, height }, contentStyle]}>
            <Animated.View
              style={[
                {
                  position: 'absolute',
                  top: layout.monthBarTop,
                  start: 0,
                  width,
                  height: layout.weekdaysTop,
                },
                headingStyle,
              ]}
            >
              {editing ? (
                <GoToDateRow calendar={calendar} layout={layout} typing={typing} />
              ) : (
                <CalendarTitleRow calendar={calendar} layout={layout} />
              )}
            </Animated.View>
            {view.level === 'day' && (
              <Animated.View aria-live="polite" style={[weekdaysPlace, headingStyle]}>
                {typing.reason ? (
                  <Text
                    variant="bodySmall"
                    tone="danger"
                    style={{ fontWeight: '600', lineHeight: 16, textAlign: 'center' }}
                  >
                    {typing.reason}
                  </Text>
                ) : (
                  <Weekdays layout={layout} weekStart={weekStart} />
                )}
              </Animated.View>
            )}
            <CalendarGrid
              calendar={calendar}
              layout={layout}
              selected={selected}
              focusRow={focusRow}
              target={typing.target}
              {...fitted}
              hideSelected={travels ? ghostActive : undefined}
              hasEvents={hasEvents}
              shown={shown}
              onChoose={choose}
              onPick={pick}
            />
            {!pinned && (
              <Animated.View
                pointerEvents="none"
                style={[
                  {
                    position: 'absolute',
                    borderRadius: 2,
                    backgroundColor: colors.line,
                    ...(vertical
                      ? { width: 4, height: 40, start: width - 12, top: (height - 40) / 2 }
                      : { width: 40, height: 4, top: height - 12, start: (width - 40) / 2 }),
                  },
                  grabberStyle,
                ]}
              />
            )}
          </Animated.View>
        </GestureDetector>
      </Animated.View>
      <Animated.View
        aria-hidden
        pointerEvents="none"
        style={[
          {
            position: 'absolute',
            top: 0,
            start: 0,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: colors.accent,
          },
          ghostStyle,
        ]}
      >
        <Text
          tone="onAccent"
          maxFontSizeMultiplier={maxTextGrowth.circle}
          style={{ fontSize: 17, lineHeight: 21, fontWeight: '700' }}
        >
          {dayOfMonth(selected)}
        </Text>
      </Animated.View>
    </View>
  );
};
