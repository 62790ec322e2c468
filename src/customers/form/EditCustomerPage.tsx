import { router } from 'expo-router';
import { LoadState, updateCustomer, useCustomerDetail } from '@/customerBook';
import { t } from '@/i18n';
import { FormPage } from '@/ui';
import { CustomerForm } from './CustomerForm';
import { changedValues } from './formValues';

export const EditCustomerPage = ({ id, focus }: { id: string; focus?: string }) => {
  const { data, error, retry } = useCustomerDetail(id);
  const title = t('customers.edit.title');
  if (!data) {
    return (
      <FormPage title={title} onBack={router.back}>
        <LoadState error={error} onRetry={retry} />
      </FormPage>
    );
  }
  return (
    <CustomerForm
      title={title}
      initial={data.customer}
      focus={focus}
      onSave={async (values, before) => {
        // Fields that the user left alone may have newer values by now.
        await updateCustomer(id, changedValues(values, before));
        return router.back;
      }}
    />
  );
};
