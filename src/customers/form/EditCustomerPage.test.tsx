import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { expect, it, vi } from 'vitest';
import { customersChanged } from '@/customerBook';
import type { Customer, CustomerUpdate } from '@/data/schemas';
import { AppWindow } from '@/testing/AppWindow';
import { visited } from '@/testing/router';
import { ToastProvider } from '@/ui';
import { EditCustomerPage } from './EditCustomerPage';
import { noValues } from './formValues';

const service = vi.hoisted(() => ({
  customer: {},
  sent: [] as unknown[],
}));

vi.mock('@/customerBook/customerClient', () => ({
  getCustomer: async () => ({ customer: service.customer, followUps: [] }),
  updateCustomer: async (_id: string, changes: CustomerUpdate) => {
    service.sent.push(changes);
    return service.customer;
  },
}));

const Window = ({ children }: PropsWithChildren) => (
  <AppWindow>
    <ToastProvider>{children}</ToastProvider>
  </AppWindow>
);

const customer: Customer = {
  ...noValues,
  id: 'c1',
  name: '张阿姨',
  region: '朝阳',
  stage: 'list',
  createdAt: '',
  updatedAt: '',
  lastContactAt: null,
};

it('saves only what the user changed, however the customer changes meanwhile', async () => {
  service.customer = customer;
  render(<EditCustomerPage id="c1" />, { wrapper: Window });
  fireEvent.change(await screen.findByLabelText('手机号'), { target: { value: '138' } });

  service.customer = { ...customer, region: '海淀' };
  await act(async () => customersChanged());
  expect(screen.getByLabelText<HTMLInputElement>('常驻地区').value).toBe('朝阳');

  fireEvent.click(screen.getByRole('button', { name: '保存' }));
  await waitFor(() => expect(visited).toEqual(['back']));
  expect(service.sent).toEqual([{ phone: '138' }]);
});
