import { type ComponentType, createContext, type ReactNode, useContext } from 'react';
import type { CustomerSummary } from '@/data/schemas';

export type LinkableCustomer = Pick<CustomerSummary, 'id' | 'name' | 'photoAt'>;

/** What the form needs of the customer book. */
export interface CustomerBook {
  /** Draws its content with all customers; null until they are loaded. */
  WithCustomers: ComponentType<{
    children: (customers: readonly LinkableCustomer[] | null) => ReactNode;
  }>;
  CustomerAvatar: ComponentType<Pick<CustomerSummary, 'id' | 'name' | 'photoAt'>>;
}

const CustomerBookContext = createContext<CustomerBook | null>(null);

/** Filled by the shell; without it no item can be linked to a customer. */
export const CustomerBookProvider = CustomerBookContext;

export const useCustomerBook = (): CustomerBook | null => useContext(CustomerBookContext);
