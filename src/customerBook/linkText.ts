import type { CustomerSummary } from '@/data/schemas';
import { t } from '@/i18n';

/** The name of the customer that something is linked to, or what is known of the link. */
export function linkText(
  customerId: string | null,
  customers: readonly Pick<CustomerSummary, 'id' | 'name'>[] | null,
): string {
  if (customerId === null) return t('customerLink.none');
  if (!customers) return t('customerLink.linked');
  return customers.find(({ id }) => id === customerId)?.name ?? t('customerLink.unknown');
}
