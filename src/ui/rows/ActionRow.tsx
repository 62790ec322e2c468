import { Pressable } from 'react-native';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Icon, type IconName, usePressFeedback } from '../buttons';
import { Text } from '../text';

interface ActionRowProps {
  label: string;
  icon?: IconName;
  onPress?: () => void;
  destructive?: boolean;
  /** Marks the current one of several choices; without it the row is no choice. */
  selected?: boolean;
  disabled?: boolean;
  /** The icon above the label, for actions side by side. */
  stacked?: boolean;
}

/** One action of a menu. */
export const ActionRow = ({
  label,
  icon,
  onPress,
  destructive = false,
  selected,
  disabled = false,
  stacked = false,
}: ActionRowProps) => {
  const { colors } = usePreferences();
  const { pressed, ...handlers } = usePressFeedback();
  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={label}
      aria-disabled={disabled}
      {...selectedState(selected)}
      disabled={disabled}
      onPress={onPress}
      style={{
        minHeight: stacked ? 64 : 52,
        flexDirection: stacked ? 'column' : 'row',
        alignItems: 'center',
        justifyContent: stacked ? 'center' : 'flex-start',
        gap: stacked ? spacing.xxs : spacing.sm,
        paddingHorizontal: spacing.sm,
        paddingVertical: spacing.xs,
        borderRadius: radii.control,
        backgroundColor: pressed && !disabled ? colors.accentSoft : undefined,
        opacity: disabled ? 0.4 : 1,
      }}
    >
      {icon && <Icon name={icon} color={destructive ? colors.danger : colors.ink} />}
      <Text
        variant={stacked ? 'label' : 'input'}
        tone={destructive ? 'danger' : 'ink'}
        numberOfLines={stacked ? 1 : undefined}
        style={stacked ? undefined : { flex: 1 }}
      >
        {label}
      </Text>
      {!stacked && selected && <Icon name="check" size={18} />}
    </Pressable>
  );
};
