import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Icon, PressableOpacity, Text } from '@/ui';

interface FilterChipProps {
  label: string;
  onRemove: () => void;
}

/** A filter in force; a press takes it away. */
export const FilterChip = ({ label, onRemove }: FilterChipProps) => {
  const { colors } = usePreferences();
  return (
    <PressableOpacity
      role="button"
      aria-label={t('manage.filters.removeA11y', { label })}
      onPress={onRemove}
      hitSlop={spacing.xs}
      style={{
        minHeight: 32,
        maxWidth: '100%',
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.xxs,
        paddingHorizontal: spacing.sm,
        borderRadius: radii.pill,
        borderWidth: 1,
        borderColor: colors.line,
      }}
    >
      <Text variant="caption" numberOfLines={1} style={{ flexShrink: 1 }}>
        {label}
      </Text>
      <Icon name="x" size={14} color={colors.muted} />
    </PressableOpacity>
  );
};
