import { t } from '@/i18n';
import { InfoButton, Text } from '@/ui';

/** Tells notifications and alarms apart. */
export const DeliveryInfo = () => (
  <InfoButton title={t('reminder.delivery.info.title')}>
    <Text variant="body">{t('reminder.delivery.info.notification')}</Text>
    <Text variant="body">{t('reminder.delivery.info.alarm')}</Text>
  </InfoButton>
);
