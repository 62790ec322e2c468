import { router } from 'expo-router';
import { useState } from 'react';
import { syncUUID } from '@/data';
import { t } from '@/i18n';
import { CustomerForm } from './CustomerForm';
import { createOnce } from './createOnce';
import { noValues } from './formValues';

export const NewCustomerPage = ({ name = '' }: { name?: string }) => {
  const [create] = useState(() => createOnce(syncUUID));
  return (
    <CustomerForm
      title={t('customers.edit.newTitle')}
      discardNew={t('customers.edit.discardNew')}
      initial={{ ...noValues, name }}
      onSave={async (values) => {
        const { id } = await create(values);
        return () => router.replace({ pathname: '/customers/[id]', params: { id } });
      }}
    />
  );
};
