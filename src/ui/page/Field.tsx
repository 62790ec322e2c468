import type { ReactNode, Ref } from 'react';
import { TextInput, type TextInputProps, View } from 'react-native';
import { isFontLoaded } from '@/platform/fonts';
import { firstFocus } from '@/platform/pageFocus';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii, spacing, typeScale } from '@/theme';
import { Text } from '../text';
import { useTextRole } from '../theme-surface';

/** Keeps a 48-point control from making the label's row taller than its line. */
const infoOffset = -(minTouchTarget - typeScale.compact.label.lineHeight) / 2;

interface FieldLabelProps {
  children: ReactNode;
  className?: string;
  /** A small control after the label. */
  info?: ReactNode;
}

export const FieldLabel = ({ children, className = '', info }: FieldLabelProps) => {
  if (!info) {
    return (
      <Text variant="label" tone="muted" className={className}>
        {children}
      </Text>
    );
  }
  return (
    <View className={className} style={{ flexDirection: 'row', alignItems: 'center' }}>
      <Text variant="label" tone="muted" style={{ flexShrink: 1 }}>
        {children}
      </Text>
      <View style={{ marginVertical: infoOffset }}>{info}</View>
    </View>
  );
};

export interface FieldProps extends TextInputProps {
  label: string;
  hideLabel?: boolean;
  compact?: boolean;
  /** Takes the free width of its row. */
  inline?: boolean;
  /** A control inside the field's end. */
  trailing?: ReactNode;
  ref?: Ref<TextInput>;
}

const FACE = 'Manrope_400Regular';
const TRAILING_ROOM = 52;

export const Field = ({
  label,
  hideLabel = false,
  compact = false,
  inline = false,
  trailing,
  accessibilityLabel = label,
  className = '',
  style,
  ref,
  ...input
}: FieldProps) => {
  const { colors } = usePreferences();
  const { fontSize, lineHeight } = useTextRole('input');
  const { multiline = false, numberOfLines = 1 } = input;
  return (
    <View style={inline ? { flex: 1, minWidth: 0 } : { marginBottom: compact ? spacing.sm : spacing.lg }}>
      {!hideLabel && (
        <View style={{ marginBottom: compact ? spacing.xxs : spacing.xs }}>
          <FieldLabel>{label}</FieldLabel>
        </View>
      )}
      <View style={{ justifyContent: 'center' }}>
        <TextInput
          {...input}
          {...(input.autoFocus && firstFocus)}
          // A browser's field grows with its text only when told to.
          className={multiline ? `resize-none field-sizing-content ${className}` : className}
          ref={ref}
          aria-label={accessibilityLabel}
          placeholderTextColor={colors.muted}
          style={[
            {
              minHeight: minTouchTarget,
              borderRadius: radii.control,
              paddingVertical: spacing.sm,
              paddingStart: spacing.md,
              paddingEnd: trailing ? TRAILING_ROOM : spacing.md,
              backgroundColor: colors.accentSoft,
              color: colors.ink,
              fontSize,
            },
            isFontLoaded(FACE) && { fontFamily: FACE },
            // The phone would make it one line high, with the text in its middle.
            multiline && { minHeight: numberOfLines * lineHeight + 2 * spacing.sm, verticalAlign: 'top' },
            style,
          ]}
        />
        {trailing && <View style={{ position: 'absolute', end: 2 }}>{trailing}</View>}
      </View>
    </View>
  );
};
