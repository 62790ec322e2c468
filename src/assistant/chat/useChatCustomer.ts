import { useEffect, useState } from 'react';
import { getCustomer } from '@/customerBook';

export interface ChatCustomer {
  id: string;
  /** Missing until it is loaded. */
  name?: string;
}

/** The customer that the chat was opened for; `drop` ends that. */
export function useChatCustomer(id: string | undefined, name: string | undefined) {
  const [customer, setCustomer] = useState<ChatCustomer | null>(id ? { id, name } : null);
  const unnamed = customer && !customer.name ? customer.id : null;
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
  return { customer, drop: () => setCustomer(null) };
}
