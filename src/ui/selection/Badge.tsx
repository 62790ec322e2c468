import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { usePreferences } from '@/preferences';
import { iconSizes, minTouchTarget, radii } from '@/theme';
import { Icon, PressableOpacity } from '../buttons';
import { Text } from '../text';

interface BadgeProps {
  label: string;
  background?: string;
  color?: string;
  style?: StyleProp<ViewStyle>;
  numberOfLines?: number;
  trailing?: ReactNode;
}

export const Badge = ({ label, background, color, style, numberOfLines, trailing }: BadgeProps) => {
  const { colors } = usePreferences();
  return (
    // The row keeps the badge from filling a column, and leaves it in the middle of other rows.
    <View style={{ flexDirection: 'row', alignItems: 'center', flexShrink: 1 }}>
      <View
        style={[
          {
            minHeight: 24,
            flexDirection: 'row',
            alignItems: 'center',
            gap: 4,
            flexShrink: 1,
            paddingHorizontal: 10,
            paddingVertical: 4,
            borderRadius: radii.pill,
            backgroundColor: background ?? colors.accentSoft,
          },
          style,
        ]}
      >
        <Text
          variant="caption"
          numberOfLines={numberOfLines}
          style={{ color: color ?? colors.ink, flexShrink: 1 }}
        >
          {label}
        </Text>
        {trailing}
      </View>
    </View>
  );
};

interface BadgeButtonProps extends Pick<BadgeProps, 'label' | 'background' | 'color'> {
  onPress: () => void;
  accessibilityLabel: string;
}

/** A badge that opens a choice. */
export const BadgeButton = ({ label, onPress, accessibilityLabel, background, color }: BadgeButtonProps) => (
  <PressableOpacity
    role="button"
    aria-label={accessibilityLabel}
    onPress={() => onPress()}
    style={{ minWidth: minTouchTarget, minHeight: minTouchTarget, flexShrink: 1, justifyContent: 'center' }}
  >
    <Badge
      label={label}
      background={background}
      color={color}
      trailing={<Icon name="chevron-down" size={iconSizes.sm} color={color} />}
    />
  </PressableOpacity>
);
