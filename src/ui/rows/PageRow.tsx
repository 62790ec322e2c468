import { Children, cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Icon, type IconName, PressableOpacity } from '../buttons';
import { Text } from '../text';
import { SelectionRing } from './SelectionRing';

interface PageRowProps {
  label: string;
  icon?: IconName;
  onPress?: () => void;
  description?: string;
  trailing?: ReactNode;
  accessibilityLabel?: string;
  disabled?: boolean;
  /** Leaves the app. */
  external?: boolean;
  destructive?: boolean;
  chevron?: boolean;
  separator?: boolean;
  selected?: boolean;
}

/** A line of a settings page. */
export const PageRow = ({
  label,
  icon,
  onPress,
  description,
  trailing,
  accessibilityLabel,
  disabled = false,
  external = false,
  destructive = false,
  chevron = true,
  separator = false,
  selected = false,
}: PageRowProps) => {
  const { colors } = usePreferences();
  const spoken = description ? t('common.a11yJoin', { first: label, second: description }) : label;
  return (
    <PressableOpacity
      role={external ? 'link' : 'button'}
      aria-label={accessibilityLabel ?? spoken}
      aria-disabled={disabled}
      {...selectedState(selected || undefined)}
      aria-current={selected || undefined}
      disabled={disabled}
      onPress={onPress}
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        opacity: disabled ? 0.4 : 1,
      }}
    >
      {icon && <Icon name={icon} />}
      <View
        style={{
          flex: 1,
          minWidth: 0,
          minHeight: 56,
          flexDirection: 'row',
          alignItems: 'center',
          gap: spacing.xs,
          borderTopWidth: separator ? 1 : 0,
          borderTopColor: colors.line,
        }}
      >
        <View style={{ flex: 1, minWidth: 0, paddingVertical: spacing.xs }}>
          <Text variant="input" tone={destructive ? 'danger' : 'ink'} style={{ fontWeight: '600' }}>
            {label}
          </Text>
          {description ? (
            <Text variant="bodySmall" tone="muted">
              {description}
            </Text>
          ) : null}
        </View>
        {trailing}
        {chevron && (
          <Icon name={external ? 'arrow-up-right' : 'chevron-right'} size={16} color={colors.muted} />
        )}
      </View>
      {selected && <SelectionRing radius={radii.control} outsetX={12} />}
    </PressableOpacity>
  );
};

const isRow = (child: ReactNode): child is ReactElement<{ separator?: boolean }> => isValidElement(child);

/** Rows below one another, with lines between them. */
export const PageRowGroup = ({ children, card = false }: { children: ReactNode; card?: boolean }) => {
  const { colors } = usePreferences();
  const lines = Children.toArray(children);
  const first = lines.findIndex(isRow);
  return (
    <View
      style={
        card && {
          borderRadius: radii.card,
          borderWidth: 1,
          borderColor: colors.line,
          backgroundColor: colors.surface,
          paddingHorizontal: spacing.md,
        }
      }
    >
      {lines.map((line, index) => (isRow(line) ? cloneElement(line, { separator: index > first }) : line))}
    </View>
  );
};
