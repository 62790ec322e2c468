import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Icon, PressableOpacity, Text } from '@/ui';
import { linkText } from './linkText';
import { useCustomers } from './useCustomers';

interface LinkedCustomerRowProps {
  customerId: string;
  onOpen: (customerId: string) => void;
}

/** The customer that an item belongs to, as a way to the customer's page. */
export const LinkedCustomerRow = ({ customerId, onOpen }: LinkedCustomerRowProps) => {
  const customers = useCustomers();
  if (!customers) return null;
  const exists = customers.some(({ id }) => id === customerId);
  return (
    <PressableOpacity
      role="button"
      aria-disabled={!exists}
      disabled={!exists}
      onPress={() => onOpen(customerId)}
      style={{ minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}
    >
      <Icon name="user" />
      <View style={{ flex: 1, minWidth: 0 }}>
        <Text variant="input" userContent={exists}>
          {linkText(customerId, customers)}
        </Text>
        <Text variant="caption" tone="muted">
          {t('customerLink.label')}
        </Text>
      </View>
      {exists && <Icon name="chevron-right" size={16} />}
    </PressableOpacity>
  );
};
