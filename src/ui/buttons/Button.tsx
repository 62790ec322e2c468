import type { ReactNode } from 'react';
import { Pressable } from 'react-native';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii, spacing } from '@/theme';
import { Text, type TextTone } from '../text';
import { buttonColors, buttonOpacity } from './buttonLook';
import { Icon, type IconName } from './Icon';
import { focusGap, PressableOpacity, usePressFeedback } from './pressFeedback';

export interface ButtonProps {
  children: ReactNode;
  onPress: () => void;
  secondary?: boolean;
  destructive?: boolean;
  disabled?: boolean;
  busy?: boolean;
  busyLabel?: string;
  compact?: boolean;
  /** Takes the free width of its row. */
  fill?: boolean;
  icon?: IconName;
  accessibilityLabel?: string;
}

export const Button = ({
  children,
  onPress,
  secondary = false,
  destructive = false,
  disabled = false,
  busy = false,
  busyLabel,
  compact = false,
  fill = false,
  icon,
  accessibilityLabel,
}: ButtonProps) => {
  const { colors } = usePreferences();
  const { pressed, ...handlers } = usePressFeedback();
  const { fill: background, label, border } = buttonColors(colors, secondary, destructive);
  const inactive = disabled || busy;
  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={accessibilityLabel}
      aria-disabled={inactive}
      aria-busy={busy}
      disabled={inactive}
      onPress={onPress}
      style={[
        focusGap,
        {
          minHeight: minTouchTarget,
          borderRadius: radii.pill,
          paddingVertical: spacing.sm,
          paddingHorizontal: compact ? spacing.sm : spacing.lg,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'center',
          gap: spacing.xs,
          backgroundColor: background,
          opacity: buttonOpacity(disabled, busy, pressed),
        },
        border !== undefined && { borderWidth: 1, borderColor: border },
        fill && { flex: 1, minWidth: 0 },
      ]}
    >
      {icon && !busy && <Icon name={icon} size={16} color={label} />}
      <Text
        variant={compact ? 'buttonCompact' : 'button'}
        style={{ color: label, textAlign: 'center', flexShrink: 1 }}
      >
        {busy && busyLabel ? busyLabel : children}
      </Text>
    </Pressable>
  );
};

interface TextButtonProps {
  children: ReactNode;
  onPress: () => void;
  tone?: TextTone;
  disabled?: boolean;
  accessibilityLabel?: string;
}

export const TextButton = ({
  children,
  onPress,
  tone = 'ink',
  disabled = false,
  accessibilityLabel,
}: TextButtonProps) => (
  <PressableOpacity
    role="button"
    aria-label={accessibilityLabel}
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onPress}
    style={{
      minWidth: minTouchTarget,
      minHeight: minTouchTarget,
      paddingHorizontal: spacing.sm,
      alignItems: 'center',
      justifyContent: 'center',
      opacity: disabled ? 0.4 : 1,
    }}
  >
    <Text variant="label" tone={tone}>
      {children}
    </Text>
  </PressableOpacity>
);

interface PillProps {
  label: string;
  selected: boolean;
  onPress: () => void;
  accessibilityLabel?: string;
}

export const Pill = ({ label, selected, onPress, accessibilityLabel }: PillProps) => {
  const { colors } = usePreferences();
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      {...selectedState(selected)}
      onPress={onPress}
      style={{
        ...focusGap,
        minWidth: minTouchTarget,
        minHeight: minTouchTarget,
        borderRadius: radii.pill,
        paddingHorizontal: spacing.md,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: selected ? colors.accent : colors.accentSoft,
      }}
    >
      <Text variant="label" tone={selected ? 'onAccent' : 'ink'}>
        {label}
      </Text>
    </Pressable>
  );
};
