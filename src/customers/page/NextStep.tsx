import type { Customer } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SoftPanel, Text } from '@/ui';
import { missingCount } from '../cform/cformRows';

/** What to do with a customer at this stage. */
export const NextStep = ({ customer }: { customer: Customer }) => {
  const missing = customer.stage === 'needs' ? missingCount(customer) : 0;
  const form = missing > 0 ? t('customers.next.missing', { count: missing }) : '';
  return (
    <SoftPanel style={{ gap: spacing.xxs }}>
      <Text variant="label" tone="muted">
        {t('customers.next.title')}
      </Text>
      <Text variant="body">{t(`customers.next.${customer.stage}`) + form}</Text>
    </SoftPanel>
  );
};
