import type { Tabs } from 'expo-router';
import type { ComponentProps } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { isRTL } from '@/i18n';
import { usePreferences } from '@/preferences';
import { useAccount } from '@/session';
import { radii, spacing, tabBarItemHeight } from '@/theme';
import { Icon, PressableOpacity, Text, useWideLayout } from '@/ui';
import { BarScrims } from './BarScrims';
import { type TabItem, tabItem } from './tabItems';

type TabBarProps = Parameters<NonNullable<ComponentProps<typeof Tabs>['tabBar']>>[0];

const RAIL_WIDTH = 72;
const RAIL_ITEM = 60;
const BAR_WIDTH = 560;

interface BarItemProps extends TabItem {
  selected: boolean;
  wide: boolean;
  onPress: () => void;
  onLongPress: () => void;
}

const BarItem = ({ title, icon, selected, wide, onPress, onLongPress }: BarItemProps) => {
  const { colors } = usePreferences();
  const color = selected ? colors.ink : colors.muted;
  const shape: ViewStyle = wide
    ? { width: RAIL_ITEM, height: RAIL_ITEM, borderRadius: radii.card }
    : { flex: 1, minHeight: tabBarItemHeight, borderRadius: radii.pill };
  return (
    <PressableOpacity
      role="tab"
      aria-label={title}
      aria-selected={selected}
      onPress={onPress}
      onLongPress={onLongPress}
      style={{
        ...shape,
        alignItems: 'center',
        justifyContent: 'center',
        gap: 3,
        backgroundColor: selected ? colors.accentSoft : undefined,
      }}
    >
      <Icon name={icon} size={22} color={color} />
      <Text variant="caption" numberOfLines={1} style={{ color, fontWeight: selected ? '600' : '400' }}>
        {title}
      </Text>
    </PressableOpacity>
  );
};

/** The app's main tabs: a bar below, or a rail at the side of wide windows. */
export const TabBar = ({ state, navigation }: TabBarProps) => {
  const { colors } = usePreferences();
  const { account } = useAccount();
  const insets = useSafeAreaInsets();
  const wide = useWideLayout();
  const leadsTeam = account?.team?.hasMembers ?? false;
  const startInset = isRTL ? insets.right : insets.left;

  const items = state.routes.flatMap((route, index) => {
    const item = tabItem(route.name, leadsTeam);
    if (!item) return [];
    const selected = index === state.index;
    const press = () => {
      const event = navigation.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
      if (!selected && !event.defaultPrevented) navigation.navigate(route.name, route.params);
    };
    const longPress = () => navigation.emit({ type: 'tabLongPress', target: route.key });
    return [
      <BarItem
        key={route.key}
        {...item}
        selected={selected}
        wide={wide}
        onPress={press}
        onLongPress={longPress}
      />,
    ];
  });

  if (wide) {
    return (
      <View
        style={{
          width: RAIL_WIDTH + startInset,
          paddingTop: insets.top + spacing.md,
          paddingStart: startInset,
          backgroundColor: colors.canvas,
          borderEndWidth: StyleSheet.hairlineWidth,
          borderEndColor: colors.line,
        }}
      >
        <View role="tablist" style={{ alignItems: 'center', gap: spacing.xs }}>
          {items}
        </View>
        <BarScrims wide />
      </View>
    );
  }
  return (
    <View
      style={{
        alignItems: 'center',
        paddingTop: spacing.xs,
        paddingBottom: Math.max(spacing.xs, insets.bottom),
        backgroundColor: colors.canvas,
      }}
    >
      <View
        role="tablist"
        style={{
          flexDirection: 'row',
          width: '100%',
          maxWidth: BAR_WIDTH,
          gap: 6,
          paddingHorizontal: spacing.sm,
        }}
      >
        {items}
      </View>
      <BarScrims wide={false} />
    </View>
  );
};
