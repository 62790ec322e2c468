import { View } from 'react-native';
import type { Customer } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Text } from '@/ui';
import { missingCount } from '../cform/cformRows';

/** What to do with a customer at this stage. */
export const NextStep = ({ customer }: { customer: Customer }) => {
  const { colors } = usePreferences();
  const missing = customer.stage === 'needs' ? missingCount(customer) : 0;
  const form = missing > 0 ? t('customers.next.missing', { count: missing }) : '';
  return (
    <View
      style={{
        gap: spacing.xxs,
        padding: spacing.md,
        borderRadius: radii.card,
        backgroundColor: colors.accentSoft,
      }}
    >
      <Text variant="label" tone="muted">
        {t('customers.next.title')}
      </Text>
      <Text variant="body">{t(`customers.next.${customer.stage}`) + form}</Text>
    </View>
  );
};
