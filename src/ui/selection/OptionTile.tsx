import type { ReactNode } from 'react';
import { Pressable, type StyleProp, View, type ViewStyle } from 'react-native';
import { pressOnSpace } from '@/platform/spaceKey';
import { usePreferences } from '@/preferences';
import { radii } from '@/theme';
import { Icon } from '../buttons';

interface OptionTileProps {
  label: string;
  selected: boolean;
  onPress: () => void;
  children?: ReactNode;
  caption?: ReactNode;
  /** Marks the chosen tile with a tick as well. */
  check?: boolean;
  disabled?: boolean;
  radius?: keyof typeof radii;
  style?: StyleProp<ViewStyle>;
  frameStyle?: StyleProp<ViewStyle>;
}

/** A framed picture that can be chosen. */
export const OptionTile = ({
  label,
  selected,
  onPress,
  children,
  caption,
  check = false,
  disabled = false,
  radius = 'card',
  style,
  frameStyle,
}: OptionTileProps) => {
  const { colors } = usePreferences();
  return (
    <Pressable
      {...(disabled ? null : pressOnSpace(onPress))}
      role="radio"
      aria-label={label}
      aria-checked={selected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={() => onPress()}
      style={[{ gap: 6, opacity: disabled ? 0.5 : 1 }, style]}
    >
      <View style={[{ overflow: 'hidden', borderRadius: radii[radius] }, frameStyle]}>
        {children}
        {/* The border lies over the picture, so that choosing a tile moves nothing. */}
        <View
          style={{
            position: 'absolute',
            inset: 0,
            pointerEvents: 'none',
            borderRadius: radii[radius],
            borderWidth: selected ? 2 : 1,
            borderColor: selected ? colors.ink : colors.line,
          }}
        />
        {check && selected && (
          <View
            style={{
              position: 'absolute',
              top: 6,
              end: 6,
              borderRadius: radii.pill,
              backgroundColor: colors.canvas,
            }}
          >
            <Icon name="check-circle" size={18} />
          </View>
        )}
      </View>
      {caption}
    </Pressable>
  );
};
