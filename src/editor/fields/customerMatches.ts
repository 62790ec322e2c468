import { t } from '@/i18n';
import { searchItems } from '@/search';
import type { LinkableCustomer } from './customerBook';

const MOST_MATCHES = 6;

/** The customers that a search offers, the best first; the first ones of the list for a blank search. */
export const customerMatches = (
  query: string,
  customers: readonly LinkableCustomer[] | null,
): LinkableCustomer[] =>
  searchItems(query, customers ?? [], ['name'], {
    pinyin: ['name'],
    names: ['name'],
    fuzzy: ['name'],
  }).slice(0, MOST_MATCHES);

/** The name of a linked customer, or what is known of the link. */
export function linkText(value: string | null, customers: readonly LinkableCustomer[] | null): string {
  if (value === null) return t('customerLink.none');
  if (!customers) return t('customerLink.linked');
  return customers.find(({ id }) => id === value)?.name ?? t('customerLink.unknown');
}
