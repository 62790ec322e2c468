import { Pressable, type PressableProps, View } from 'react-native';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii } from '@/theme';
import { Icon, type IconName } from './Icon';
import { PRESSED_OPACITY, usePressFeedback } from './pressFeedback';

interface IconButtonProps extends Pick<PressableProps, 'onLongPress' | 'onPressOut'> {
  name: IconName;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  variant?: 'default' | 'soft' | 'header';
  expanded?: boolean;
}

const DISC = 40;

export const IconButton = ({
  name,
  label,
  onPress,
  onLongPress,
  onPressOut,
  disabled = false,
  variant = 'default',
  expanded,
}: IconButtonProps) => {
  const { colors } = usePreferences();
  const { pressed, ...handlers } = usePressFeedback(null, onPressOut);
  const dims = variant !== 'default' && pressed;
  const filled = variant === 'soft' || (variant === 'default' && pressed);
  // This glyph's weight lies off its middle, which its disc makes plain.
  const shift =
    variant === 'soft' && name === 'navigation'
      ? { transform: [{ translateX: -0.5 }, { translateY: 0.5 }] }
      : null;
  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={label}
      aria-disabled={disabled}
      aria-expanded={expanded}
      disabled={disabled}
      onPress={onPress}
      onLongPress={onLongPress}
      style={{
        width: minTouchTarget,
        height: minTouchTarget,
        borderRadius: radii.pill,
        alignItems: 'center',
        justifyContent: 'center',
        opacity: disabled ? 0.4 : dims ? PRESSED_OPACITY : 1,
      }}
    >
      <View
        style={{
          width: variant === 'default' ? minTouchTarget : DISC,
          height: variant === 'default' ? minTouchTarget : DISC,
          borderRadius: radii.pill,
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: filled ? colors.accentSoft : undefined,
        }}
      >
        <View style={shift}>
          <Icon
            name={name}
            size={variant === 'soft' ? 18 : 20}
            color={variant === 'header' ? colors.muted : colors.ink}
          />
        </View>
      </View>
    </Pressable>
  );
};
