import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useMemo } from 'react';
import type { CustomerDetail, CustomerSummary } from '@/data/schemas';
import { onForeground } from '@/platform/foreground';
import { useStore } from '@/state';
import { type CustomerFilter, getCustomer, listCustomers } from './customerClient';
import { customerList } from './customerList';
import { type LoadedState, useLoaded } from './useLoaded';

/** All customers, as whoever shows them shares them; null until they have loaded. */
export const useCustomers = (): readonly CustomerSummary[] | null =>
  useStore(customerList, ({ data }) => data);

/** Has the shared list loaded again where it is old by the time that the screen comes into view. */
export function useFreshCustomers(): void {
  useFocusEffect(useCallback(() => customerList.refresh(), []));
  useEffect(() => onForeground(() => customerList.refresh()), []);
}

/** The customers of a stage, those that the service finds for a query, or all. */
export function useCustomerList(
  { stage, query = '' }: CustomerFilter = {},
  skip = false,
): LoadedState<readonly CustomerSummary[]> {
  const words = query.trim();
  const key = `${stage ?? ''}|${words}`;
  const all = useStore(customerList);
  const found = useLoaded(() => listCustomers({ stage, query }), key, skip || words === '');
  const customers = useMemo(
    () => (stage && all.data ? all.data.filter((customer) => customer.stage === stage) : all.data),
    [all.data, stage],
  );
  return words === '' ? { ...all, data: customers, key, retry: customerList.reload } : found;
}

export const useCustomerDetail = (id: string): LoadedState<CustomerDetail> =>
  useLoaded(() => getCustomer(id), id);
