import { CFORM_FIELDS, type Customer } from '@/data/schemas';
import { t } from '@/i18n';
import { Card, EmptyState } from '@/ui';
import { fieldLabel } from '../cform/cformRows';
import { LabelledRow } from './LabelledRow';

/** What is known of a customer. */
export const Profile = ({ customer }: { customer: Customer }) => {
  const filled = [
    { label: t('customers.edit.phone'), value: customer.phone },
    { label: t('customers.edit.wechat'), value: customer.wechat },
    ...CFORM_FIELDS.map((field) => ({ label: fieldLabel(field), value: customer[field] })),
  ].filter(({ value }) => value.trim() !== '');
  if (filled.length === 0) return <EmptyState message={t('customers.profile.empty')} />;
  return (
    <Card>
      {filled.map((row, index) => (
        <LabelledRow key={row.label} {...row} userContent separator={index > 0} />
      ))}
    </Card>
  );
};
