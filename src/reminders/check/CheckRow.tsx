import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { iconSizes, radii, spacing } from '@/theme';
import { Icon, PressableOpacity, Text } from '@/ui';
import type { BrandFamily, ReminderCheckItem } from './checkItems';

interface CheckRowProps {
  item: ReminderCheckItem;
  family: BrandFamily;
  first: boolean;
  onPress: () => void;
}

/** A setting of the phone: what it is, why it matters, and whether it is on. Leads to where it is switched on. */
export const CheckRow = ({ item: { key, done }, family, first, onPress }: CheckRowProps) => {
  const { colors } = usePreferences();
  const label = t(`reminderCheck.item.${key}`);
  const reason = t(`reminderCheck.item.${key}.body`, { brand: family });
  const state = t(done ? 'reminderCheck.state.on' : 'reminderCheck.state.open');
  const named = t('common.a11yJoin', { first: label, second: state });
  return (
    <PressableOpacity
      role="button"
      aria-label={t('common.a11yJoin', { first: named, second: reason })}
      onPress={onPress}
      style={{
        gap: spacing.xxs,
        paddingVertical: spacing.sm,
        borderTopWidth: first ? 0 : 1,
        borderTopColor: colors.line,
      }}
    >
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}>
        <Text variant="input" style={{ flex: 1, fontWeight: '600' }}>
          {label}
        </Text>
        <View
          style={[
            { flexDirection: 'row', alignItems: 'center', gap: spacing.xxs },
            !done && {
              paddingVertical: spacing.xxs,
              paddingHorizontal: spacing.xs,
              borderRadius: radii.pill,
              backgroundColor: colors.accentSoft,
            },
          ]}
        >
          <Icon
            name={done ? 'check-circle' : 'alert-circle'}
            size={iconSizes.sm}
            color={done ? colors.ink : colors.danger}
          />
          <Text variant="label" tone={done ? 'ink' : 'danger'}>
            {state}
          </Text>
          {!done && <Icon name="chevron-right" size={iconSizes.sm} color={colors.danger} />}
        </View>
      </View>
      <Text variant="bodySmall" tone="muted">
        {reason}
      </Text>
    </PressableOpacity>
  );
};
