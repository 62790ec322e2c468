import { router } from 'expo-router';
import { t } from '@/i18n';
import { FormPage, PrivacySummary } from '@/ui';

export const PrivacyPage = () => (
  <FormPage title={t('me.privacy')} onBack={router.back}>
    <PrivacySummary />
  </FormPage>
);
