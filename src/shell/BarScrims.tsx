import { Pressable, StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { t } from '@/i18n';
import { useCalendarNavigation } from '@/items';
import { scrimColor } from '@/theme';

const useScrimStyle = (opacity: SharedValue<number>) =>
  useAnimatedStyle(() => ({ opacity: Math.min(1, Math.max(0, opacity.get())) }));

/** Darkens the tab bar with the rest of the screen; a tap on it closes what is open over the content. */
export const BarScrims = ({ wide }: { wide: boolean }) => {
  const { tabScrim, panelScrim, calendarOpen, panelOpen, closeCalendar, closePanel } =
    useCalendarNavigation();
  const layer = {
    position: 'absolute' as const,
    top: 0,
    bottom: 0,
    start: 0,
    // The rail's border lies under it too; over the bar it would make the page wider than the window.
    end: wide ? -StyleSheet.hairlineWidth : 0,
    backgroundColor: scrimColor,
  };
  const tabStyle = useScrimStyle(tabScrim);
  const panelStyle = useScrimStyle(panelScrim);
  const open = calendarOpen || panelOpen;
  const close = panelOpen ? closePanel : closeCalendar;
  return (
    <>
      <Animated.View style={[layer, tabStyle]} pointerEvents="none" />
      <Animated.View style={[layer, panelStyle]} pointerEvents="none" />
      {open && (
        <Pressable
          role="button"
          aria-label={panelOpen ? t('common.close') : t('schedule.calendar.close')}
          onPress={() => close.current?.()}
          style={{ ...layer, backgroundColor: undefined }}
        />
      )}
    </>
  );
};
