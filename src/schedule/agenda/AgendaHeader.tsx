import { type LayoutChangeEvent, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import type { MatterDay, Occurrence } from '@/core';
import { usePreferences } from '@/preferences';
import { pageGutter } from '@/theme';
import { outOfReach } from '@/ui';
import { AgendaCompactRow, HighlightedRow } from './AgendaRow';
import { type HeaderForm, type HeaderHeights, headerOpacity } from './collapsingHeader';
import { ScheduleDayMarker } from './ScheduleDayMarker';

interface AgendaHeaderProps {
  days: readonly MatterDay[];
  items: readonly Occurrence[];
  form: HeaderForm;
  fullHeight: number | null;
  collapsed: boolean;
  scrollY: SharedValue<number>;
  isHighlighted: (event: Occurrence) => boolean;
  onMeasure: (heights: Partial<HeaderHeights>) => void;
  onPlace: (event: Occurrence, layout: LayoutChangeEvent) => void;
  onOpen: (event: Occurrence) => void;
  onDay: (day: MatterDay) => void;
}

/**
 * A day's count days and all-day items. Its full form fades into a pinned one of single lines while the list
 * scrolls. In the list it is only as tall as the pinned form, so that the rows below it can be touched.
 */
export const AgendaHeader = ({
  days,
  items,
  form,
  fullHeight,
  collapsed,
  scrollY,
  isHighlighted,
  onMeasure,
  onPlace,
  onOpen,
  onDay,
}: AgendaHeaderProps) => {
  const { colors } = usePreferences();
  const { threshold, pins, pinned } = form;
  // The full form leaves with the rows below it, as if the header weren't held at the top.
  const fullStyle = useAnimatedStyle(() => ({
    opacity: pins ? headerOpacity(scrollY.get(), threshold).full : 1,
    transform: [{ translateY: pins ? -Math.min(scrollY.get(), threshold) : 0 }],
  }));
  const pinnedStyle = useAnimatedStyle(() => ({ opacity: headerOpacity(scrollY.get(), threshold).pinned }));
  const overhang = pins && fullHeight !== null ? fullHeight - pinned : 0;
  return (
    <View pointerEvents="box-none" style={{ zIndex: 1 }}>
      <Animated.View
        {...(collapsed ? outOfReach : null)}
        onLayout={({ nativeEvent }) => onMeasure({ full: nativeEvent.layout.height })}
        style={[
          {
            marginBottom: -overhang,
            paddingTop: 4,
            paddingHorizontal: pageGutter,
            backgroundColor: colors.canvas,
          },
          fullStyle,
        ]}
      >
        <View style={{ gap: 8 }}>
          {days.map((day) => (
            <ScheduleDayMarker key={day.id} day={day} onPress={() => onDay(day)} />
          ))}
        </View>
        {items.map((event) => (
          <View key={event.occurrenceId} onLayout={(layout) => onPlace(event, layout)}>
            <HighlightedRow event={event} highlighted={isHighlighted(event)} onPress={() => onOpen(event)} />
          </View>
        ))}
      </Animated.View>
      {pins && (
        <Animated.View
          {...(collapsed ? null : outOfReach)}
          onLayout={({ nativeEvent }) => onMeasure({ pinned: nativeEvent.layout.height })}
          style={[
            {
              position: 'absolute',
              top: 0,
              start: 0,
              end: 0,
              paddingTop: 4,
              paddingHorizontal: pageGutter,
              borderBottomWidth: 1,
              borderBottomColor: colors.line,
              backgroundColor: colors.canvas,
            },
            pinnedStyle,
          ]}
        >
          <View style={{ gap: 4 }}>
            {days.map((day) => (
              <ScheduleDayMarker key={day.id} day={day} compact onPress={() => onDay(day)} />
            ))}
          </View>
          {items.map((event) => (
            <AgendaCompactRow key={event.occurrenceId} event={event} onPress={() => onOpen(event)} />
          ))}
        </Animated.View>
      )}
    </View>
  );
};
