import { CFORM_FIELDS, type CformField, type Customer } from '@/data/schemas';
import { t } from '@/i18n';

export interface CformRow {
  field: 'name' | CformField;
  label: string;
  value: string;
}

export const fieldLabel = (field: CformRow['field']): string => t(`customers.field.${field}`);

/** The customer's form, line by line. */
export const cformRows = (customer: Customer): CformRow[] => [
  { field: 'name', label: fieldLabel('name'), value: customer.name },
  ...CFORM_FIELDS.map((field) => ({ field, label: fieldLabel(field), value: customer[field].trim() })),
];

/** How many lines are not filled in. */
export const missingCount = (customer: Customer): number =>
  cformRows(customer).filter(({ value }) => value === '').length;

/** The form as a text to paste into a chat, with one line for each of its own. */
export const cformText = (customer: Customer): string =>
  [
    t('customers.cform.copyTitle', { name: customer.name }),
    ...cformRows(customer).map(({ label, value }) =>
      t('customers.cform.copyLine', {
        label,
        value: value.replace(/\s*[\r\n\u2028\u2029]\s*/g, ' ').trim() || t('customers.cform.empty'),
      }),
    ),
  ].join('\n');
