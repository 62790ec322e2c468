import { memo, type RefObject, useDeferredValue, useEffect, useMemo } from 'react';
import { type LayoutChangeEvent, type ScrollView, View } from 'react-native';
import { GestureDetector, type NativeGesture } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import {
  type DateKey,
  displayOccurrencesForDate,
  type MatterDay,
  matterDaysOnDate,
  type Occurrence,
  type ScheduleItem,
} from '@/core';
import type { ScheduleFocus } from '@/items';
import { clipped } from '@/platform/clipped';
import { usePreferences } from '@/preferences';
import { outOfReach } from '@/ui';
import type { AgendaFilter } from '@/wording';
import { AgendaFilterRow, AgendaList } from '../agenda';
import { centeredDates } from '../strip/stripArithmetic';
import type { DatePager } from '../strip/useDatePager';
import type { ScrollGestures } from './scrollGestures';

interface DayPageProps {
  date: DateKey;
  events: readonly ScheduleItem[];
  days: readonly MatterDay[];
  filter: AgendaFilter;
  onFilter: (filter: AgendaFilter) => void;
  onOpen: (event: Occurrence) => void;
  onDay: (day: MatterDay) => void;
  onAdd?: () => void;
  blocked: () => boolean;
  nativeScroll: NativeGesture;
  /** Given to the page in the middle alone. */
  focus?: ScheduleFocus | null;
  highlighted?: ReadonlySet<string>;
  scrollRef?: RefObject<ScrollView | null>;
}

const DayPage = memo(({ events, days, ...list }: DayPageProps) => {
  const { zone } = usePreferences();
  const { date } = list;
  const daysOnDate = useMemo(() => matterDaysOnDate(days, date), [days, date]);
  return <AgendaList {...list} items={displayOccurrencesForDate(events, date, zone)} days={daysOnDate} />;
});

interface DayListPagerProps extends Omit<DayPageProps, 'date' | 'blocked' | 'nativeScroll'> {
  selection: DateKey;
  pager: DatePager;
  pageWidth: number;
  onPageWidth: (width: number) => void;
  scrollGestures: ScrollGestures;
  onShowTimeline: () => void;
}

/** The selected day as a list, with the days beside it a swipe away. */
export const DayListPager = ({
  selection,
  pager,
  pageWidth,
  onPageWidth,
  scrollGestures,
  onShowTimeline,
  focus,
  highlighted,
  scrollRef,
  ...page
}: DayListPagerProps) => {
  // The days beside the selected one are drawn in the pauses after it, and follow changes there.
  const drawnAround = useDeferredValue<DateKey | null>(selection, null);
  const eventsAround = useDeferredValue(page.events);
  const drawn = drawnAround ? centeredDates(drawnAround, 3) : [];
  // A finger that the pages are taken from never ends its swipe.
  const { letGo } = pager;
  useEffect(() => letGo, [letGo]);
  return (
    <View style={{ flex: 1 }}>
      <AgendaFilterRow filter={page.filter} onFilter={page.onFilter} onShowTimeline={onShowTimeline} />
      <GestureDetector gesture={pager.gesture} touchAction="pan-y">
        <View
          onLayout={({ nativeEvent }: LayoutChangeEvent) => onPageWidth(nativeEvent.layout.width)}
          style={[{ flex: 1 }, clipped]}
        >
          <Animated.View
            style={[
              { flex: 1, flexDirection: 'row', width: 3 * pageWidth, marginStart: -pageWidth },
              pager.style,
            ]}
          >
            {centeredDates(selection, 3).map((date) => {
              const isCentre = date === selection;
              return (
                <View key={date} {...(isCentre ? null : outOfReach)} style={{ width: pageWidth }}>
                  {(isCentre || drawn.includes(date)) && (
                    <DayPage
                      {...page}
                      {...(isCentre && { focus, highlighted, scrollRef })}
                      date={date}
                      events={isCentre ? page.events : eventsAround}
                      blocked={pager.isPressBlocked}
                      nativeScroll={scrollGestures.of(date)}
                    />
                  )}
                </View>
              );
            })}
          </Animated.View>
        </View>
      </GestureDetector>
    </View>
  );
};
