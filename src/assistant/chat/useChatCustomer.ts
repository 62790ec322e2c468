import { useEffect, useState } from 'react';
import { getCustomer, useCustomers } from '@/customerBook';

export interface ChatCustomer {
  id: string;
  /** Missing until it is loaded. */
  name?: string;
}

/** The customer that the chat was opened for; `drop` ends that. */
export function useChatCustomer(id: string | undefined) {
  const [customer, setCustomer] = useState<ChatCustomer | null>(id ? { id } : null);
  const listed = useCustomers()?.find((other) => other.id === customer?.id);
  const unnamed = customer && !customer.name && !listed ? customer.id : null;
  useEffect(() => {
    if (!unnamed) return;
    // The user may have dropped the customer meanwhile.
    const settle = (loaded: ChatCustomer | null) =>
      setCustomer((current) => (current?.id === unnamed ? loaded : current));
    getCustomer(unnamed).then(
      (detail) => settle({ id: unnamed, name: detail.customer.name }),
      () => settle(null),
    );
  }, [unnamed]);
  const shown: ChatCustomer | null = listed ?? customer;
  return { customer: shown, drop: () => setCustomer(null) };
}
