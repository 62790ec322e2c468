import { expect, it } from 'vitest';
import { type Customer, customerSchema } from '@/data/schemas';
import { noValues } from '../form/formValues';
import { cformText, missingCount } from './cformRows';

it('the form is copied line by line, with what is missing', () => {
  const customer: Customer = customerSchema.parse({
    ...noValues,
    id: 'c1',
    name: '张阿姨',
    history: '做过护士 \n\n 现在退休',
    mentor: '  ',
    stage: 'needs',
    createdAt: '',
    updatedAt: '',
    lastContactAt: null,
  });
  const lines = cformText(customer).split('\n');
  expect(lines.slice(0, 3)).toEqual(['C单 · 张阿姨', '姓名：张阿姨', '性别：未填']);
  expect(lines).toContain('过往经历：做过护士 现在退休');
  expect(lines.filter((line) => line.endsWith('：未填'))).toHaveLength(14);
  expect([lines.length, missingCount(customer)]).toEqual([17, 14]);
});
