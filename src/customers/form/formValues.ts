import { everyOf } from '@/core';
import type { CformField, Customer } from '@/data/schemas';
import type { TextKey } from '@/i18n';

/** What the form holds, as it was typed. */
export type CustomerFormValues = Pick<Customer, 'name' | 'phone' | 'wechat' | CformField>;

export interface FormGroup {
  title: TextKey;
  hint?: TextKey;
  fields: readonly CformField[];
}

/** The profile's fields, as the form folds them up; the gender stands above them. */
export const FORM_GROUPS = [
  {
    title: 'customers.edit.group.basic',
    fields: ['age', 'education', 'occupation', 'personality', 'region'],
  },
  {
    title: 'customers.edit.group.private',
    hint: 'customers.edit.group.privateHint',
    fields: ['height', 'weight', 'marriage', 'family', 'health'],
  },
  {
    title: 'customers.edit.group.background',
    fields: ['history', 'painPoint', 'mentor', 'interests'],
  },
] as const satisfies FormGroup[];

const fields = everyOf<keyof CustomerFormValues>()([
  'name',
  'phone',
  'wechat',
  'gender',
  ...FORM_GROUPS.flatMap((group) => group.fields),
]);

export const noValues: CustomerFormValues = {
  name: '',
  phone: '',
  wechat: '',
  gender: '',
  age: '',
  education: '',
  height: '',
  weight: '',
  marriage: '',
  family: '',
  health: '',
  personality: '',
  occupation: '',
  history: '',
  painPoint: '',
  mentor: '',
  region: '',
  interests: '',
};

export const isBlank = (values: CustomerFormValues): boolean =>
  fields.every((field) => values[field].trim() === '');

/** The fields whose text changed; white space round it doesn't count. */
export function changedValues(
  values: CustomerFormValues,
  before: CustomerFormValues,
): Partial<CustomerFormValues> {
  const changed = fields.filter((field) => values[field].trim() !== before[field].trim());
  return Object.fromEntries(changed.map((field) => [field, values[field]]));
}
