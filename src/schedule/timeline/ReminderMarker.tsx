import type { PropsWithChildren } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import type { Occurrence } from '@/core';
import { useCategories } from '@/data';
import { PILL_SIZE } from '@/items';
import { usePreferences } from '@/preferences';
import { radii } from '@/theme';
import { Icon } from '@/ui';
import { BLOCK_RADIUS } from './BlockFace';

/** About 65 %, appended to a colour of six digits. */
const TRANSLUCENT = 'A6';
const MOST_DOTS = 3;
const DOT = 5;

interface ReminderMarkerProps {
  items: readonly Occurrence[];
  /** They are due at several close times. */
  nearby: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The pill of one reminder, or of several. */
export const ReminderMarker = ({
  items,
  nearby,
  style,
  children,
}: PropsWithChildren<ReminderMarkerProps>) => {
  const { colors } = usePreferences();
  const { reminderColor } = useCategories();
  const [first, ...others] = items;
  const isAlone = others.length === 0;
  const dots = nearby ? MOST_DOTS : Math.min(MOST_DOTS, items.length);
  return (
    <View
      style={[
        {
          minWidth: PILL_SIZE,
          height: PILL_SIZE,
          borderRadius: BLOCK_RADIUS,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'center',
          gap: 2,
          backgroundColor: `${isAlone ? reminderColor.background : colors.accentSoft}${TRANSLUCENT}`,
        },
        style,
      ]}
    >
      {isAlone ? (
        <Icon name={first?.alarm ? 'alarm' : 'bell'} size={12} color={reminderColor.text} />
      ) : (
        ['first', 'second', 'third'].slice(0, dots).map((dot) => (
          <View
            key={dot}
            style={{
              width: DOT,
              height: DOT,
              borderRadius: radii.pill,
              backgroundColor: reminderColor.edge,
            }}
          />
        ))
      )}
      {children}
    </View>
  );
};
