import { stageLabel } from '@/customerBook';
import { fieldLabel } from '@/customers';
import { type B2ChangeRow, type B2CustomerSnapshot, CFORM_FIELDS, type CformField } from '@/data/schemas';
import { formatDay, t } from '@/i18n';

export interface FieldEntry {
  field: CformField;
  value: string;
}

/** What is filled in of a customer's form, in its order. */
export const fieldEntries = (fields: B2CustomerSnapshot['fields']): FieldEntry[] =>
  CFORM_FIELDS.flatMap((field) => {
    const value = fields[field];
    return value ? { field, value } : [];
  });

const DAY = { month: 'long', day: 'numeric' } as const;

/** "12月8日", with its year unless that is the current one. */
export const followUpDate = (date: string, year = new Date().getFullYear()): string =>
  formatDay(date, Number(date.slice(0, 4)) === year ? DAY : { ...DAY, year: 'numeric' });

/** How a list of changes tells one of a customer or a follow-up. */
export function customerChangeText({
  action,
  customer,
  followUp,
}: Pick<B2ChangeRow, 'action' | 'customer' | 'followUp'>): { title: string; detail: string } {
  if (followUp) {
    const detail = t('zolvi.change.followUp', { date: followUpDate(followUp.date), text: followUp.text });
    return { title: followUp.customerName, detail };
  }
  if (!customer) return { title: '', detail: '' };
  const parts = [
    ...(action === 'create' ? [t('zolvi.change.newCustomer')] : []),
    ...(customer.stage ? [t('zolvi.change.stage', { stage: stageLabel(customer.stage) })] : []),
    ...fieldEntries(customer.fields).map(({ field, value }) =>
      t('zolvi.change.field', { field: fieldLabel(field), value }),
    ),
  ];
  return {
    title: customer.name,
    detail: parts.join(t('zolvi.change.separator')) || t('zolvi.change.nameOnly'),
  };
}
