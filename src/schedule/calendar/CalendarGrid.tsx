import { useDeferredValue, useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, { type DerivedValue, useAnimatedStyle } from 'react-native-reanimated';
import type { DateKey } from '@/core';
import { flipX, GuideTarget } from '@/ui';
import { MONTH_ROWS, monthOf, shiftView } from './calendarView';
import { DayPage } from './DayPage';
import { PickerPage } from './PickerPage';
import type { StripCalendarLayout } from './stripCalendarLayout';
import type { StripCalendar } from './useStripCalendar';

const LEVEL_SETTLES = 300;

interface CalendarGridProps {
  calendar: StripCalendar;
  layout: StripCalendarLayout;
  selected: DateKey;
  focusRow: number;
  /** The day that is being typed. */
  target?: DateKey;
  /** While a date is typed: how many rows show, and how many are moved out above. */
  rows: number;
  scrolled: number;
  hideSelected?: DerivedValue<number>;
  hasEvents: (day: DateKey) => boolean;
  shown?: readonly [first: DateKey, last: DateKey];
  onChoose: (day: DateKey) => void;
  onPick: (item: string) => void;
}

/** The pages of the calendar; the neighbours are drawn only once the card is open and its level has settled. */
export const CalendarGrid = (props: CalendarGridProps) => {
  const { calendar, layout, selected, target, rows, scrolled, shown } = props;
  const { view, open, pageX, pagesOffset, gridOpacity, gridScale, pinchScale } = calendar;
  const { level } = view;
  const [settledLevel, setSettledLevel] = useState(level);
  useEffect(() => {
    if (settledLevel === level) return;
    const timer = setTimeout(() => setSettledLevel(level), LEVEL_SETTLES);
    return () => clearTimeout(timer);
  }, [level, settledLevel]);

  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: pageX.get() * flipX }] }));
  const zoomed = useAnimatedStyle(() => ({
    opacity: gridOpacity.get(),
    transform: [{ scale: gridScale.get() * pinchScale.get() }],
  }));

  const ofDays = level === 'day';
  const height = ofDays ? MONTH_ROWS * layout.rowHeight : layout.pickerHeight;
  // Drawn in the pauses: both months at once would hold up the finger.
  const withNeighbours = useDeferredValue(open && settledLevel === level);
  const offsets = withNeighbours ? [-1, 0, 1] : [0];
  const pages = offsets
    .map((offset) => ({ offset, page: shiftView(view, offset) }))
    // At the end of the years that a date can have there is no neighbour.
    .filter(({ offset, page }) => offset === 0 || page.anchor !== view.anchor);
  return (
    <View
      style={{
        position: 'absolute',
        top: ofDays ? layout.gridTop : layout.pickerTop,
        start: layout.gridLeft,
        width: 7 * layout.cellWidth,
        height: ofDays ? rows * layout.rowHeight : height,
        overflow: 'hidden',
      }}
    >
      <GuideTarget
        id="calendar.grid"
        style={{ height, marginTop: ofDays ? -scrolled * layout.rowHeight : 0 }}
      >
        <Animated.View style={[{ height }, zoomed]}>
          <Animated.View style={[{ position: 'absolute', top: 0, start: pagesOffset }, moved]}>
            {pages.map(({ offset, page }) =>
              ofDays ? (
                <DayPage
                  key={page.anchor}
                  month={page.anchor}
                  offset={offset}
                  layout={layout}
                  weekStart={calendar.weekStart}
                  selected={selected}
                  today={calendar.today}
                  target={target}
                  hasEvents={props.hasEvents}
                  progress={calendar.progress}
                  focusRow={props.focusRow}
                  reduced={calendar.reduced}
                  hideSelected={monthOf(selected) === page.anchor ? props.hideSelected : undefined}
                  shownFirst={shown?.[0]}
                  shownLast={shown?.[1]}
                  onChoose={props.onChoose}
                />
              ) : (
                <PickerPage
                  key={page.anchor}
                  view={page}
                  offset={offset}
                  layout={layout}
                  selected={selected}
                  today={calendar.today}
                  onPick={props.onPick}
                />
              ),
            )}
          </Animated.View>
        </Animated.View>
      </GuideTarget>
    </View>
  );
};
