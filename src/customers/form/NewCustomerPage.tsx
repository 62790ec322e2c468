import { router } from 'expo-router';
import { useState } from 'react';
import { syncUUID } from '@/data';
import { CUSTOMER_NAME_MAX } from '@/data/schemas';
import { t } from '@/i18n';
import { CustomerForm } from './CustomerForm';
import { createOnce } from './createOnce';
import { noValues } from './formValues';

/** As much of a text as a name holds; half of a character that takes two places would show as a broken one. */
const cutToName = (text: string): string => text.slice(0, CUSTOMER_NAME_MAX).replace(/[\uD800-\uDBFF]$/, '');

export const NewCustomerPage = ({ name = '' }: { name?: string }) => {
  const [create] = useState(() => createOnce(syncUUID));
  return (
    <CustomerForm
      title={t('customers.edit.newTitle')}
      discardNew={t('customers.edit.discardNew')}
      initial={{ ...noValues, name: cutToName(name) }}
      onSave={async (values) => {
        const { id } = await create(values);
        return () => router.replace({ pathname: '/customers/[id]', params: { id } });
      }}
    />
  );
};
