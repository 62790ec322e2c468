import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { iconSizes, spacing } from '@/theme';
import { Icon } from '../buttons';
import { Text } from '../text';

export interface Requirement {
  label: string;
  met: boolean;
}

/** The rules of the field above, and whether each is met. */
export const Requirements = ({ items }: { items: readonly Requirement[] }) => {
  const { colors } = usePreferences();
  return (
    <View style={{ marginTop: -spacing.xs, marginBottom: spacing.xs, gap: spacing.xxs }}>
      {items.map(({ label, met }) => (
        <View
          key={label}
          accessible
          role="img"
          aria-label={t('account.requirement.a11y', { label, met: met ? 'yes' : 'no' })}
          style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}
        >
          <Icon
            name={met ? 'check-circle' : 'circle'}
            size={iconSizes.sm}
            color={met ? colors.ink : colors.muted}
          />
          <Text variant="bodySmall" tone={met ? 'ink' : 'muted'} style={{ flexShrink: 1 }}>
            {label}
          </Text>
        </View>
      ))}
    </View>
  );
};
