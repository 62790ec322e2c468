import type { ReactNode } from 'react';
import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { minTouchTarget, spacing } from '@/theme';
import { Icon, PressableOpacity, SoftPanel, Text, type TextProps } from '@/ui';

interface TextActionProps {
  children: string;
  onPress: () => void;
  disabled?: boolean;
}

export const TextAction = ({ children, onPress, disabled = false }: TextActionProps) => (
  <PressableOpacity
    role="button"
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onPress}
    style={{
      minHeight: minTouchTarget,
      alignItems: 'center',
      justifyContent: 'center',
      opacity: disabled ? 0.5 : 1,
    }}
  >
    <Text variant="label" style={{ fontWeight: '700' }}>
      {children}
    </Text>
  </PressableOpacity>
);

interface RowProps {
  label: string;
  value?: string;
  danger?: boolean;
  onPress: () => void;
}

export const Row = ({ label, value, danger = false, onPress }: RowProps) => {
  const { colors } = usePreferences();
  return (
    <PressableOpacity
      role="button"
      onPress={onPress}
      style={{ minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}
    >
      <Text variant="itemTitle" tone={danger ? 'danger' : 'ink'} style={{ flex: 1, fontWeight: '700' }}>
        {label}
      </Text>
      {value && (
        <Text variant="bodySmall" tone="muted">
          {value}
        </Text>
      )}
      <Icon name="chevron-right" size={16} color={colors.muted} />
    </PressableOpacity>
  );
};

export const Notice = ({ title, children }: { title: string; children: string }) => (
  <SoftPanel style={{ gap: spacing.xxs }}>
    <Text variant="label" style={{ fontWeight: '700' }}>
      {title}
    </Text>
    <Text variant="bodySmall" tone="muted">
      {children}
    </Text>
  </SoftPanel>
);

/** The heading of a step and the paragraph under it. */
export const Lead = ({ title, body, variant = 'title' }: LeadProps) => (
  <View style={{ gap: spacing.xs }}>
    <Text variant={variant} role="heading">
      {title}
    </Text>
    <Text variant="body" tone="muted">
      {body}
    </Text>
  </View>
);

interface LeadProps extends Pick<TextProps, 'variant'> {
  title: string;
  body: string;
}

/** The small print of a step. */
export const Footnote = ({ children, centered = false }: { children: ReactNode; centered?: boolean }) => (
  <Text variant="bodySmall" tone="muted" style={centered && { textAlign: 'center' }}>
    {children}
  </Text>
);
